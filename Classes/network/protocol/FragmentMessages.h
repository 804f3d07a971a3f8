#pragma once
#include "codec.h"

// Skill fragments, and robbing other players of them.
namespace CProto {

}
