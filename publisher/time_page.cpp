// The public web page that shows the date and the time, which the game asks when the publisher doesn't tell them.
#include "engine/base/dates.h"
#include "engine/base/web.h"

static const WebHost page("time.vantorix.example", [](const WebRequest&) {
    return WebAnswer{200, DateTime::now().text()};
});
