#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

// The download of a set of packages from the content server, and its progress. Packages are split into parts of at most
// 1 MiB. A part that doesn't match its MD5 digest is never used. Parts stay on the device until all packages are
// installed, so a download resumes where it broke off.
class DownLoadList {
public:
    static DownLoadList FullSet(); // all resources for this version of the client
    static DownLoadList Update(int latest, int installed); // what has changed between two versions of the resources

    bool isFullSet() const { return m_full; }
    std::string GetListURL() const;
    // Reads the list that the server has sent. If it's invalid, returns false and leaves no packages.
    bool Read(const std::string& text);

    // These functions are about the current part, which is the one to download now. `GoToNextStep` moves on to the next
    // part.
    std::string GetPartURL() const;
    bool HasPart() const; // whether the part is already on this device
    bool CheckMD5(std::string_view part) const;
    bool SavePart(const std::string& part) const; // false: no space left
    void GoToNextStep();
    bool DownLoadOver() const { return m_package >= GetZipTotal(); }
    void Reset(); // back to the first part

    int GetZipTotal() const { return int(m_packages.size()); }
    int GetCurrZipChildTotal(int package = -1) const; // the number of parts of a package; -1: of the current package
    int GetChildTotal() const; // the number of parts of all packages together
    int GetDownloadedChildCount() const; // the current part's number; the parts of all packages are numbered from 1
    int GetPartsLeft() const; // how many parts are still to be downloaded, including the current one

    bool HasParts(int package) const;
    bool Join(int package) const; // joins the package's parts into one file; false: no space left
    std::string GetZipFile(int package) const;

    static void DeleteFiles(); // deletes all downloaded files, even unfinished ones
    void DeleteOthers() const; // deletes all downloaded files except the parts of this set

private:
    using Digest = std::array<unsigned char, 16>;

    DownLoadList(bool full, const std::string& folder);
    static std::vector<Digest> readDigests(std::istream& list, int count);
    bool readFullSet(std::istream& list);
    bool readUpdate(std::istream& list);
    std::string partFile(int package, int part) const;
    int partsBefore(int package) const;

    bool m_full;
    std::string m_url; // the folder on the content server that contains these packages
    std::vector<std::vector<Digest>> m_packages; // for each package, the digests of its parts
    int m_package = 0, m_part = 0;
};
