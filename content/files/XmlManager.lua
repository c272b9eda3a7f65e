-- Passes the main tables, the generals and the texts to the game. The game runs this script again before each call of
-- its functions. So the script keeps its data in globals.

function initTableData(texts, tables) xmlFiles = {texts, tables} end

-- Looks in the file with the texts first. Otherwise the game's first request, which is for texts, would also load the
-- large tables.
local function find(name)
    for _, file in ipairs(xmlFiles) do
        local root = require(file)[name]
        if root then return root end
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
    local root = find(name)
    if root then build(CallCppInterface:getInterface(), root, 0) end
end

function getGeneralConfig()
    for _, general in ipairs(find("General") or {}) do
        for name, value in pairs(general) do
            if type(name) == "string" then CallCppInterface:setGeneralConfig(general.ident, name, value) end
        end
    end
end

function getGameStrs(name)
    for _, text in ipairs(find(name) or {}) do
        CallCppInterface:setGameString(text[1], text[2])
        CallCppInterface:setGameStringColor(text[1], text[3])
    end
end

-- The game calls this to load the texts that it shows before the login. The sample world loads all texts at once.
function getGamePreStrs() getGameStrs("Text") end
