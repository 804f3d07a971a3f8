#pragma once
#include "codec.h"

// Limited-time exchanges and the fortune talisman.
namespace CProto {

}
