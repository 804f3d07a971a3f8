#pragma once

// The features and managers that the game is made of, each in the order of its list.
void addFeatures(); // features.def
void startManagers(); // managers.def
void readManagers();
void releaseManagers();
