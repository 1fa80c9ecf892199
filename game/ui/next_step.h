#pragma once
// One button of a page is orange: the one for the thing to do next. Where that changes, the page says which; the others
// are blue.
//     markNext(advance, canAdvance);
#include "engine/core/object.h"

void markNext(ObjectRef button, bool isNext);
