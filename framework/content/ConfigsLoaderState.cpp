/*
 * Names the one field that a saved entry has in the index.
 */
#include "framework/content/ConfigsLoaderState.h"

namespace VQ {

void SavedEntry::Describe(engine::Fields& f) { f("crc32", Crc32); }

}  // namespace VQ
