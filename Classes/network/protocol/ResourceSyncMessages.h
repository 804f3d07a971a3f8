#pragma once
#include "codec.h"

// New contents of a configuration table.
namespace CProto {

}
