#include "game/sdk/qkalvora.h"

#include "engine/base/device.h"

bool QKalvora::IsHaveInternet() { return Device::isEditor() || Device::isOnline(); }
void QKalvora::getPackageListData() {}
