#pragma once
#include "codec.h"

// Chats, dates, presents and awards of the generals' affection.
namespace CProto {

}
