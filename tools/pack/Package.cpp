/*
 * Keeps a folder in step with the files that the program adds. `add` only stores a hash and a
 * function. `write` compares the hashes with the list from the previous run, deletes listed files
 * that were not added again, and makes the outdated ones on several threads. So `add` must be
 * called for all files before `write`.
 */
#include "Package.h"

#include <atomic>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "engine/Files.h"

Package::Package(fs::path folder) : m_folder(std::move(folder)), m_packer(readWhole("/proc/self/exe")) {
    // The hash replaces the program's bytes, so that `add` has only a short string to hash with
    // each recipe.
    m_packer = std::to_string(std::hash<std::string>()(m_packer));
}

void Package::add(const std::string& name, std::string recipe, std::function<std::string()> make) {
    m_files[name] = {std::hash<std::string>()(m_packer + recipe), std::move(make)};
}

void Package::write() {
    std::map<std::string, size_t> known;
    const fs::path list = m_folder / "recipes";
    std::istringstream lines(readWhole(list));
    size_t recipe;
    // The name is the rest of the line, so it may contain blanks.
    for (std::string name; lines >> recipe && std::getline(lines >> std::ws, name);) known[name] = recipe;

    std::vector<std::pair<fs::path, const File*>> toMake;
    for (const auto& [name, file] : m_files) {
        const auto before = known.find(name);
        const fs::path path = m_folder / "assets" / name;
        if (before == known.end() || before->second != file.recipe || !fs::exists(path))
            toMake.emplace_back(path, &file);
    }
    for (const auto& [name, file] : known)
        if (!m_files.contains(name)) fs::remove(m_folder / "assets" / name);

    // With nothing to make, each added name is in the old list, so equal sizes mean equal names.
    // After a mere deletion the sizes differ, and the list is written anew.
    if (toMake.empty() && known.size() == m_files.size()) return;

    // Delete the list until all files are written, so that the next run makes all of them again if this one fails.
    // Otherwise it could keep a wrong file, for example if somebody has undone his change in the meantime.
    fs::remove(list);
    std::atomic<size_t> next = 0;
    std::atomic<const fs::path*> unwritten = nullptr;
    std::vector<std::jthread> makers;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        makers.emplace_back([&] {
            for (size_t at; !unwritten && (at = next++) < toMake.size();) {
                const auto& [path, file] = toMake[at];
                const std::string bytes = file->make();
                if (fs::exists(path) && readWhole(path) == bytes) continue;
                std::error_code ignored;  // without the folder, `Files::write` fails, too
                fs::create_directories(path.parent_path(), ignored);
                if (!Files::write(path, bytes)) unwritten = &path;
            }
        });
    // This waits for the threads. Only then is `unwritten` final, and no thread uses the local
    // variables any more.
    makers.clear();
    if (unwritten) throw std::runtime_error(unwritten.load()->string() + " cannot be written");

    std::string recipes;
    for (const auto& [name, file] : m_files) recipes += std::to_string(file.recipe) + ' ' + name + '\n';
    if (!Files::write(list, recipes)) throw std::runtime_error(list.string() + " cannot be written");
}
