// Everything of the foundation can be written as VQ::Name, whatever inner namespace it is in.
#pragma once

namespace VQ {
namespace Events {}
namespace Utils {
namespace Exceptions {}
namespace Execution {}
namespace Extensions {}
namespace JsonUtils {}
namespace Logger {}
namespace Serializers {}
namespace Text {}
}  // namespace Utils

using namespace Events;
using namespace Utils;
using namespace Utils::Exceptions;
using namespace Utils::Execution;
using namespace Utils::Extensions;
using namespace Utils::JsonUtils;
using namespace Utils::Logger;
using namespace Utils::Serializers;
using namespace Utils::Text;
}  // namespace VQ
