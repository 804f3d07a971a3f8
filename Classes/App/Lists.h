#pragma once

// Each of these functions makes one call for every feature or for every manager, in the order in which features.def or
// managers.def lists them.
void addFeatures();
void startManagers();
void readManagers();
void releaseManagers();
