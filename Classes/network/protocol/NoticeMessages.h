#pragma once
#include "codec.h"

// Notices and benefits of the activities.
namespace CProto {

}
