// A sheet of all common widgets in their states, to be looked at.
#include "engine/engine.h"
