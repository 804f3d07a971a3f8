#include "ModelManager/FeatureAnswers.h"

FeatureAnswers& answers()
{
    static FeatureAnswers all;
    return all;
}
