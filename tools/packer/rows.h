#pragma once

#include "tools/packer/plan.h"

namespace pack {

// One entry of a list of pictures, sounds or fonts:
//
//     # a comment
//     [publish/Common/UI/]                                          the folder or the sheet of the names below
//     btn_{ok,no}.png      200x72  button {jade,red}  "OK"          the braces of a row advance together
//     icon_{01..12}.png    96x96   tile blue symbol=sword
//     each general.infos  {faceid}.png  180x240  portrait {element:grey,plum,jade,earth,blue,red}  "{name}"
//
// A row with `each` stands for one row per record of a table: {field} is its value, {field:a,b,c} picks by it.
struct Row {
    Place place;
    std::string folder; // ends in "/", or is a sheet's name
    std::string name;
    std::vector<std::string> words;
    std::map<std::string, std::string> options; // name=value
    std::string text; // what stood in quotes
    std::string key; // the whole row
    mutable std::set<std::string> asked {}; // the options that were read

    std::string path() const { return folder + name; }
    std::string option(const std::string& wanted, const std::string& byDefault = {}) const;
    double number(const std::string& wanted, double byDefault) const;
    void checkOptions() const; // called after painting: fails for an option that wasn't read
    [[noreturn]] void fail(const std::string& why) const { throw Mistake(place, why); }
};

void readWords(Row& row, const std::string& line); // reads the row's name, unless it has one, and all that follows

// The rows of bundle/NAME.txt and of all files in bundle/NAME/, so that each feature can have a list of its own.
std::vector<Row> readRows(Plan& plan, const std::string& name);

// Each non-empty line that isn't a comment, with its number.
void eachLine(const std::string& text, const std::function<void(int number, const std::string& line)>& use);

// The records of a repeated field: "general.infos" is the field `infos` of tables/general.textproto.
using Record = std::map<std::string, std::string>;
std::vector<Record> tableRecords(const Sources& sources, const std::string& path);

}
