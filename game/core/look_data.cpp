#include "game/core/look_data.h"

#include "engine/world/figure_data.h"

FigureLook LookData::look() const {
    FigureLook look{.figure = Figure, .helmet = Helmet, .back = Back, .weapon = Weapon, .scale = Size};
    look.paint(Colours);
    return look;
}

DESCRIBE_TYPE(LookData, fields(Figure, Helmet, Back, Weapon, Colours, Size))
