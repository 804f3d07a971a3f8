#pragma once
#include "codec.h"

// Summoning, practice, fates, training and kungfu transmission of generals.
namespace CProto {

}
