/*
 * Goes once through the assets of the whole package, gathers the entries of both lists and writes
 * the same lists into both packages. The assets have to be in place before, because the digests
 * are read from the whole package and a file that the small one lacks is marked `onDemand`.
 */
#include "FileLists.h"

#include "app/CCGameSysTools.h"

void writeFileLists(const fs::path& whole, const fs::path& small) {
    const std::string tableList = "Xml/Xml_zh_CN/xmlfiles.xml", digestList = "Xml/Xml_zh_CN/resfiles.xml";
    const auto write = [&](const std::string& name, const std::string& files) {
        const std::string bytes = CCGameSysTools::AES_CBC_ENCRYPY("<Files>\n" + files + "</Files>\n");
        for (const fs::path& package : {whole, small}) {
            fs::create_directories((package / "assets" / name).parent_path());
            if (!Files::write(package / "assets" / name, bytes)) throw std::runtime_error(name + " cannot be written");
        }
    };
    std::string tables, digests;
    for (const fs::path& file : filesBelow(whole / "assets")) {
        const std::string name = fs::relative(file, whole / "assets").string();
        // These two are written below, so entries for them would describe the old contents.
        if (name == tableList || name == digestList) continue;
        const std::string entry = "<File name=\"" + name + '"';
        if (name.ends_with(".xml")) tables += entry + "/>\n";
        digests += entry + " version=\"" + CCGameSysTools::getMD5String(readWhole(file)) + '"';
        // The small edition downloads this file when a screen needs it.
        digests += fs::exists(small / "assets" / name) ? "/>\n" : " onDemand=\"1\"/>\n";
    }
    write(tableList, tables);
    write(digestList, digests);
}
