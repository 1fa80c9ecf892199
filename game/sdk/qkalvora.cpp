#include "game/sdk/qkalvora.h"

#include "engine/base/device.h"
#include "engine/base/options.h"
#include "game/core/time_data_manager.h"

static const Option serverTime("server-time", "now|late|never", "when the server tells its time; late is after 10 s");

bool QKalvora::IsHaveInternet() { return Device::isEditor() || Device::isOnline(); }

// Until there is a publisher to ask, the device's clock stands in for his.
void QKalvora::getPackageListData() {
    std::string when = serverTime.text("now");
    if (when == "now" || (when == "late" && Clock::real() >= 10)) TimeDataManager::SetNowTime(DateTime::now());
}
