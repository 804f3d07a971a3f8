#include "Update/DownLoadList.h"

#include "Base/FileManager.h"
#include "Base/GameSettings.h"
#include "Base/InstalledResources.h"
#include "Base/ZQStringTool.h"
#include "engine/base/format.h"
#include "engine/file/files.h"

#include <fstream>
#include <mbedtls/md.h>
#include <set>
#include <sstream>

using namespace engine;

namespace {

constexpr int kMostPackages = 64; // a full set that claims to have more packages is refused
constexpr const char* kUpdateFolder = "slipzipdir";

void deleteExcept(const std::set<std::string>& kept)
{
    const auto root = Files::getWritablePath(), updates = root + kUpdateFolder + '/';
    std::vector<std::string> files;
    for (auto& name : Files::listFolder(root))
        // Parts and packages have names such as "b12.z" and "b3.zip".
        if (name.size() > 1 && name[0] == 'b' && std::isdigit(static_cast<unsigned char>(name[1])))
            files.push_back(root + name);
    for (auto& name : Files::listFolder(updates))
        files.push_back(updates + name);
    for (auto& file : files)
        if (!kept.contains(file))
            Files::remove(file);
    Files::remove(kUpdateFolder); // only succeeds if the folder is empty
    NewFiles::settle(FileManager::Instance()->GetWriteablePath());
}

}

DownLoadList DownLoadList::FullSet()
{
    return { true, format("res/android/%s/", InstalledResources::kClientVersion) };
}

DownLoadList DownLoadList::Update(int latest, int installed)
{
    return { false, format("respack/android/%d/%d/", latest, installed) };
}

DownLoadList::DownLoadList(bool full, const std::string& folder)
    : m_full(full)
    , m_url(gameSetting("contentServer") + '/' + folder)
{
}

std::string DownLoadList::GetListURL() const
{
    return m_url + (m_full ? "b.ver" : "v.ver");
}

bool DownLoadList::Read(const std::string& text)
{
    std::istringstream list(text);
    m_packages.clear();
    Reset();
    bool valid = m_full ? readFullSet(list) : readUpdate(list);
    if (!valid)
        m_packages.clear();
    return valid;
}

// The list begins with the client's version and the number of packages. Then comes the index of each package's last
// part. The parts are numbered consecutively across all packages, so only the first package starts at 0. At the end
// come the total number of parts and a digest for each part.
bool DownLoadList::readFullSet(std::istream& list)
{
    std::string version;
    std::getline(list, version);
    int packages = -1, parts = -1;
    list >> packages;
    if (packages < 0 || packages > kMostPackages)
        return false;
    std::vector<int> last(size_t(packages), -1);
    for (int& part : last)
        list >> part;
    list >> parts;
    int first = 0;
    for (int part : last) {
        if (part < first || part >= parts)
            return false;
        m_packages.push_back(readDigests(list, part - first + 1));
        first = part + 1;
    }
    return bool(list);
}

// The list begins with the number of packages. Then comes one package after the other, each as the number of its parts
// and a digest for each part.
bool DownLoadList::readUpdate(std::istream& list)
{
    int packages = -1;
    list >> packages;
    for (int i = 0; i < packages && list; ++i) {
        int parts = 0;
        list >> parts;
        if (parts < 1)
            return false;
        m_packages.push_back(readDigests(list, parts));
    }
    return list && packages >= 0;
}

// Reads `count` digests, or fewer if the list ends sooner. A digest is written as 16 numbers with dots between them.
// Each number is a signed or an unsigned byte.
std::vector<DownLoadList::Digest> DownLoadList::readDigests(std::istream& list, int count)
{
    std::vector<Digest> digests;
    std::string line;
    while (int(digests.size()) < count && list >> line) {
        auto numbers = ZQStringTool::Split(line, ".");
        auto& digest = digests.emplace_back();
        if (numbers.size() != digest.size())
            list.setstate(std::ios::failbit);
        else
            for (size_t i = 0; i < digest.size(); ++i)
                digest[i] = static_cast<unsigned char>(std::atoi(numbers[i].c_str()));
    }
    return digests;
}

std::string DownLoadList::GetPartURL() const
{
    return m_url + (m_full ? format("b%d.z", partsBefore(m_package) + m_part) : format("%d_%d.z", m_package, m_part));
}

std::string DownLoadList::partFile(int package, int part) const
{
    auto name =
        m_full ? format("b%d.z", partsBefore(package) + part) : format("%s/%d_%d.z", kUpdateFolder, package + 1, part);
    return Files::getWritablePath() + name;
}

bool DownLoadList::HasPart() const
{
    auto part = Files::readFile(partFile(m_package, m_part));
    return part && CheckMD5(*part);
}

bool DownLoadList::CheckMD5(std::string_view part) const
{
    Digest digest;
    mbedtls_md(mbedtls_md_info_from_type(MBEDTLS_MD_MD5), reinterpret_cast<const unsigned char*>(part.data()),
        part.size(), digest.data());
    return m_part < GetCurrZipChildTotal() && m_packages[size_t(m_package)][size_t(m_part)] == digest;
}

bool DownLoadList::SavePart(const std::string& part) const
{
    return (m_full || Files::createFolder(kUpdateFolder)) && Files::writeCopy(partFile(m_package, m_part), part);
}

void DownLoadList::GoToNextStep()
{
    if (++m_part < GetCurrZipChildTotal())
        return;
    ++m_package;
    if (!DownLoadOver())
        m_part = 0;
}

void DownLoadList::Reset()
{
    m_package = m_part = 0;
}

int DownLoadList::GetCurrZipChildTotal(int package) const
{
    auto index = size_t(package < 0 ? m_package : package);
    return index < m_packages.size() ? int(m_packages[index].size()) : 0;
}

int DownLoadList::partsBefore(int package) const
{
    int parts = 0;
    for (int i = 0; i < package; ++i)
        parts += GetCurrZipChildTotal(i);
    return parts;
}

int DownLoadList::GetChildTotal() const
{
    return partsBefore(GetZipTotal());
}

int DownLoadList::GetDownloadedChildCount() const
{
    return partsBefore(m_package) + m_part + 1;
}

int DownLoadList::GetPartsLeft() const
{
    return GetChildTotal() - GetDownloadedChildCount() + 1;
}

std::string DownLoadList::GetZipFile(int package) const
{
    return Files::getWritablePath()
        + (m_full ? format("b%d.zip", package) : format("%s/%d.zip", kUpdateFolder, package + 1));
}

bool DownLoadList::HasParts(int package) const
{
    for (int part = 0; part < GetCurrZipChildTotal(package); ++part)
        if (!Files::exists(partFile(package, part)))
            return false;
    return true;
}

bool DownLoadList::Join(int package) const
{
    std::ofstream file(GetZipFile(package), std::ios::binary);
    for (int part = 0; part < GetCurrZipChildTotal(package); ++part)
        file << Files::readFile(partFile(package, part)).value_or("");
    file.close();
    return bool(file);
}

void DownLoadList::DeleteFiles()
{
    deleteExcept({});
}

void DownLoadList::DeleteOthers() const
{
    std::set<std::string> parts;
    for (int package = 0; package < GetZipTotal(); ++package)
        for (int part = 0; part < GetCurrZipChildTotal(package); ++part)
            parts.insert(partFile(package, part));
    deleteExcept(parts);
}
