#pragma once

#include <string>

class ZQCCBNode;
namespace card_gallery {
class seriesinfo;
}

// What the album's list of series and the page of a single series have in common.
namespace SeriesFacts {

// Shows the name of a series in the label "seriesName". The parameters `chronicle` and `number` name two sprites: one
// gets the symbol of the chronicle to which the series belongs, the other a picture of the series' number.
void showTitle(
    ZQCCBNode& file, const card_gallery::seriesinfo& series, const std::string& chronicle, const std::string& number);

// Shows one of three nodes: the one with the name `progress` while cards are missing for the next reward,
// "rewardBtnNode" when that reward can be claimed, or "collectFinshed" when all rewards have been claimed.
void showProgress(ZQCCBNode& file, int seriesId, const std::string& progress);

std::string frame(const std::string& name); // path of a frame in the album's sprite sheet

}
