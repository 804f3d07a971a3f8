#pragma once
#include "codec.h"

// The league's trial.
namespace CProto {

}
