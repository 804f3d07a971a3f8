/*
 * Looks up a combatant by id and gathers its name, picture paths, sounds and particle from the
 * table that has it. Both tables go through one shared template, and what only one kind has is
 * added afterwards.
 */
#include "Battle/Figure.h"

#include "Model/battlemap.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Pictures.h"

// A template, because the tables and managers of generals and of NPCs differ in type but have functions with the same
// names.
static Figure figureFrom(const auto& manager, const auto& row, int id, const std::string& head)
{
    Figure figure;
    figure.known = true;
    figure.name = row.name();
    figure.model = manager.getModelFullPath(id);
    figure.bottom = manager.getBottomFullPath(id);
    figure.crack1 = manager.getBottomLieFullPath(id, 1);
    figure.crack2 = manager.getBottomLieFullPath(id, 2);
    figure.icon = manager.getBottomIconFullPath(id);
    // An empty name stays empty, so that callers can tell that there is no portrait.
    figure.head = head.empty() ? "" : Pictures::card(head);
    figure.attackSound = row.attack_sound();
    figure.deadSound = row.dead_sound();
    figure.dieParticle = row.die_particle();
    return figure;
}

Figure Figure::of(int id)
{
    // If neither table has the id, this default is returned, with `known` false.
    Figure figure;
    if (id < kFirstNpc) {
        auto& generals = *GeneralManager::Instance();
        if (auto* general = generals.getGeneralInfoByID(id)) {
            figure = figureFrom(generals, *general, id, general->speedbar_head());
            // Must come after `figureFrom`, whose result replaces the whole figure.
            figure.mask = generals.getModelMaskFullPath(id);
        }
    } else if (auto* npc = BattleMapManager::Instance()->getNpcInfoByIndex(id)) {
        figure = figureFrom(*BattleMapManager::Instance(), *npc, id, npc->portrait());
        // The table has percent: 150 becomes 1.5. Zero or less counts as normal size.
        figure.scale = npc->model_ratio() > 0 ? float(npc->model_ratio()) / 100 : 1;
        figure.mirror = npc->mirror() != 0;
    }
    return figure;
}
