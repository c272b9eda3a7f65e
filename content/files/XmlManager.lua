-- Hands the main tables, the generals and the texts to the game. It is run anew before every call from there, so what it
-- keeps lies in globals.

function initTableData(texts, tables)
    xmlTables = {}
    for _, file in ipairs({texts, tables}) do
        for name, root in pairs(require(file)) do xmlTables[name] = root end
    end
end

local function build(bridge, element, depth)
    bridge:createXmlData(element[0], depth)
    for name, value in pairs(element) do
        if type(name) == "string" then bridge:addXmlData(name, value, depth) end
    end
    for _, child in ipairs(element) do build(bridge, child, depth + 1) end
end

function getLuaTableToCppData(name)
    if xmlTables[name] then build(CallCppInterface:getInterface(), xmlTables[name], 0) end
end

function getGeneralConfig()
    for _, general in ipairs(xmlTables.General or {}) do
        for name, value in pairs(general) do
            if type(name) == "string" then CallCppInterface:setGeneralConfig(general.ident, name, value) end
        end
    end
end

function getGameStrs(name)
    for _, text in ipairs(xmlTables[name] or {}) do
        CallCppInterface:setGameString(text[1], text[2])
        CallCppInterface:setGameStringColor(text[1], text[3])
    end
end

-- What the screens before the login need: here there are few enough texts to load them all.
function getGamePreStrs() getGameStrs("Text") end
