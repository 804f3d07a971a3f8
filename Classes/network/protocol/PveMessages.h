#pragma once
#include "codec.h"

// Progress through the chapters, their maps and stages.
namespace CProto {

}
