#pragma once

#include "tools/packer/plan.h"

namespace pack {

// A row of a list of pictures, sounds or fonts:
//
//     # a comment
//     [publish/Common/UI/]                                          the folder or the sheet of the names below
//     btn_{ok,no}.png      200x72  button {jade,red}  "OK"          btn_ok.png is jade, btn_no.png is red
//     icon_{01..12}.png    96x96   tile blue symbol=sword
//     each general.infos  {faceid}.png  180x240  portrait {element:grey,plum,jade,earth,blue,red}  "{name}"
//
// A row with `each` becomes one row for every record of a table. {field} is replaced by the field's value.
// {field:a,b,c} uses the value as a number to choose from a, b and c.
struct Row {
    Place place;
    std::string folder; // a folder, which ends in "/", or the name of a sprite sheet
    std::string name;
    std::vector<std::string> words;
    std::map<std::string, std::string> options; // by name; written as name=value
    std::string text; // the text in quotes
    std::string key; // the folder and the whole line; if the key changes, the row's file is generated again
    mutable std::set<std::string> asked {}; // the names of the options that the painter has used

    std::string path() const { return folder + name; }
    std::string option(const std::string& wanted, const std::string& byDefault = {}) const;
    double number(const std::string& wanted, double byDefault) const;
    void checkOptions() const; // called after painting; fails if an option wasn't used
    [[noreturn]] void fail(const std::string& why) const { throw Mistake(place, why); }
};

void readWords(Row& row, const std::string& line); // reads the name if it isn't set yet, and then the rest of the line

// Returns the rows of bundle/NAME.txt and of all files in bundle/NAME/. So each feature can have a list of its own.
std::vector<Row> readRows(Plan& plan, const std::string& name);

// Calls `use` for each line that is neither empty nor a comment.
void eachLine(const std::string& text, const std::function<void(int number, const std::string& line)>& use);

// Returns the records of a repeated field. "general.infos" is the field `infos` of tables/general.textproto.
using Record = std::map<std::string, std::string>;
std::vector<Record> tableRecords(const Sources& sources, const std::string& path);

}
