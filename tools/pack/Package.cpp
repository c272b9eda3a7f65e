#include "Package.h"

#include <atomic>
#include <fstream>
#include <sstream>
#include <thread>

#include "engine/Files.h"

Package::Package(fs::path folder) : m_folder(std::move(folder)), m_packer(readWhole("/proc/self/exe")) {
    m_packer = std::to_string(std::hash<std::string>()(m_packer));
}

void Package::add(const std::string& name, std::string recipe, std::function<std::string()> make) {
    m_files[name] = {std::hash<std::string>()(m_packer + recipe), std::move(make)};
}

void Package::write() {
    std::map<std::string, size_t> known;
    std::istringstream list(readWhole(m_folder / "recipes"));
    size_t recipe;
    for (std::string name; list >> recipe && std::getline(list >> std::ws, name);) known[name] = recipe;

    std::vector<std::pair<fs::path, const File*>> toMake;
    for (const auto& [name, file] : m_files) {
        const auto before = known.find(name);
        const fs::path path = m_folder / "assets" / name;
        if (before == known.end() || before->second != file.recipe || !fs::exists(path))
            toMake.emplace_back(path, &file);
    }
    for (const auto& [name, file] : known)
        if (!m_files.contains(name)) fs::remove(m_folder / "assets" / name);

    std::atomic<size_t> next = 0;
    std::vector<std::jthread> makers;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        makers.emplace_back([&] {
            for (size_t at; (at = next++) < toMake.size();) {
                const auto& [path, file] = toMake[at];
                fs::create_directories(path.parent_path());
                const std::string bytes = file->make();
                if (!fs::exists(path) || readWhole(path) != bytes) Files::write(path, bytes);
            }
        });
    makers.clear();

    if (toMake.empty() && known.size() == m_files.size()) return;
    std::ofstream out(m_folder / "recipes");
    for (const auto& [name, file] : m_files) out << file.recipe << ' ' << name << '\n';
}
