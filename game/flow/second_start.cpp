// What a second start shows while the game is running: content/scenes/inUse.xml.
#include "engine/base/device.h"
#include "engine/core/component.h"

namespace {
class SecondStart : public Component {
public:
    void Leave() { Device::exit(); }
    DESCRIBE(SecondStart, calls(Leave))
};
}
