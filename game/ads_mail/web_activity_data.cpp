#include "game/ads_mail/web_activity_data.h"

DESCRIBE_TYPE(IosDailyActivityConfig, fields(ID, top, bottom, left, right, width, height))
