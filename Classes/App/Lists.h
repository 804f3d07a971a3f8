#pragma once

// Each function calls all features or all managers, in the order of features.def or managers.def.
void addFeatures();
void startManagers();
void readManagers();
void releaseManagers();
