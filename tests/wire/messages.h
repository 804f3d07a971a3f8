#pragma once
#include "network/protocol/all.h"
