// Registers the screens of the album.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/CardCollect/CardCollect_DetailView.h"
#include "GameUI/CardCollect/CardCollect_SeriesView.h"

// Ties both album screens to view ids; the series list passes kAlbumSeriesView to ShowPopup to
// open a single series.
void addAlbum()
{
    ViewRegistry::add<CardCollect_SeriesView>(kAlbumView);
    ViewRegistry::add<CardCollect_DetailView>(kAlbumSeriesView);
}
