#include "framework/extras/core/GeoHelper.h"

#include "engine/base/Json.h"
#include "engine/platform/Web.h"
#include "framework/core/Log.h"

namespace game {
static std::optional<GeoData> s_data;

const std::optional<GeoData>& GeoHelper::data() { return s_data; }

void GeoHelper::Check(const std::string& address, Run<std::optional<GeoData>> finished)
{
    const engine::Web::Limits SHORT{.seconds = 10, .bytes = 1 << 16};
    const auto read = [finished](const engine::WebResponse& answer) {
        GeoData data;
        const bool isKnown = answer.isGood() && engine::ReadJson(answer.body, data) && !data.countryCode.empty();
        if (isKnown)
            s_data = data;
        else
            Log::e(">>>>>>>>>>>{0}{1}", answer.status, answer.error);
        finished(isKnown ? s_data : std::nullopt);
    };
    engine::Web::Get(address, Run<const engine::WebResponse&>::Always(read), SHORT);
}
} // namespace game
