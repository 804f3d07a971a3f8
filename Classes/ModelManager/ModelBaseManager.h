#pragma once

// A keeper of game data: one for the whole program, reached by its static Instance(). Classes/managers.def says when
// each is loaded and emptied. Nobody minds the results; they say how it went: 0, or -1 for a failure.
class ModelBaseManager {
public:
    virtual ~ModelBaseManager() = default;
    virtual int saveLocalData() = 0; // the player's own file
    virtual int readLocalData() = 0; // tables, and the player's own file
    virtual void ReleaseData() = 0; // at a logout

protected:
    ModelBaseManager() = default;
    ModelBaseManager(const ModelBaseManager&) = delete;
    ModelBaseManager& operator=(const ModelBaseManager&) = delete;
};
