// Everything of the foundation can be written as VQ::Name, whatever inner namespace it is in.
#pragma once

namespace VQ {
namespace Events {}
namespace Utils {
namespace Exceptions {}
namespace Extensions {}
namespace Logger {}
}  // namespace Utils

using namespace Events;
using namespace Utils;
using namespace Utils::Exceptions;
using namespace Utils::Extensions;
using namespace Utils::Logger;
}  // namespace VQ
