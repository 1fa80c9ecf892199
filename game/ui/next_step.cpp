#include "game/ui/next_step.h"

#include "engine/screen/widget.h"

void markNext(ObjectRef button, bool isNext) {
    static const std::vector<Colour> kNext{{1, .776f, .29f}, {1, .545f, .141f}};
    static const std::vector<Colour> kUsual{{.298f, .753f, 1}, {.133f, .471f, .91f}};
    button->get<Box>()->fill = isNext ? kNext : kUsual;
}
