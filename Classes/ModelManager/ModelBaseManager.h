#pragma once

// Keeps one kind of game data. Each manager is a singleton, reached by its static Instance(). Classes/managers.def says
// when each manager loads and clears its data. The functions return 0, or -1 for a failure, but callers ignore that.
class ModelBaseManager {
public:
    virtual ~ModelBaseManager() = default;
    virtual int saveLocalData() = 0; // writes the player's own file
    virtual int readLocalData() = 0; // reads tables and the player's own file
    virtual void ReleaseData() = 0; // called at a logout

protected:
    ModelBaseManager() = default;
    ModelBaseManager(const ModelBaseManager&) = delete;
    ModelBaseManager& operator=(const ModelBaseManager&) = delete;
};
