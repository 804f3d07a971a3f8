#pragma once

#include <string>

class ZQCCBNode;
namespace card_gallery {
class seriesinfo;
}

// What the album's list and a series' own page both show.
namespace SeriesFacts {

// Shows the series' name in "seriesName", the sign of its chronicle in the sprite `chronicle`, and its number in the
// sprite `number`.
void showTitle(
    ZQCCBNode& file, const card_gallery::seriesinfo& series, const std::string& chronicle, const std::string& number);

// Shows one of three members: `progress` with the way to the next award, "rewardBtnNode" while that can be claimed, or
// "collectFinshed" when all are.
void showProgress(ZQCCBNode& file, int seriesId, const std::string& progress);

std::string frame(const std::string& name); // the path of a frame in the album's sheet

}
