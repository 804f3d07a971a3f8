#pragma once

// What the game is made of, each in the order of its list.
void addFeatures(); // features.def
void startManagers(); // managers.def
void readManagers();
void releaseManagers();
