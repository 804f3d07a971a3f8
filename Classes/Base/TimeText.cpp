/*
 * Turns seconds into texts by integer division, and estimates reading time by adding up weighted
 * letters.
 */
#include "Base/TimeText.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "engine/text/font.h"

#include <algorithm>

using engine::format;

std::string clockText(int64_t seconds)
{
    seconds = std::max<int64_t>(seconds, 0);
    return format("%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::string durationText(int64_t seconds)
{
    auto text = [](int64_t count, STR_CONST unit) { return format("%d%s", count, StringManager::GetString(unit)); };
    if (seconds >= 86400)
        return text(seconds / 86400, kTextDurationDays);
    // From 3,541 to 3,599 seconds, rounding up gives 60 minutes while the division by 3600 gives 0
    // hours. The lower limit of 1 makes that one hour.
    const int64_t minutes = std::max<int64_t>(seconds + 59, 0) / 60;
    return minutes >= 60 ? text(std::max<int64_t>(seconds / 3600, 1), kTextDurationHours)
                         : text(minutes, kTextDurationMinutes);
}

float readingSeconds(std::string_view text)
{
    // Six ideographs count as 15 letters, so they take one second.
    constexpr float kLettersASecond = 15, kLettersOfIdeograph = 2.5f;
    float letters = 0;
    for (char32_t letter : engine::utf8::decode(text))
        letters += engine::isIdeograph(letter) ? kLettersOfIdeograph : 1;
    return letters / kLettersASecond;
}
