// What the home screen asks of features that have no rules yet: the wait ends, and nothing else. A feature that comes
// takes its number out of here.

#include "standin/client.h"
#include "standin/rules.h"

void standin::addUnbuilt(Rules& rules)
{
    for (int command : { 800, 810 })
        rules.answer(command, &Client::acknowledge);
}
