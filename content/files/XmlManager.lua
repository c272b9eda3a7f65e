-- Hands the main tables, the generals and the texts to the game. It is run anew before every call from there, so what it
-- keeps lies in globals.

function initTableData(texts, tables) xmlFiles = {texts, tables} end

-- The texts are asked for first, and at once. The large tables wait until they load beside the screen.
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

-- What the screens before the login need: here there are few enough texts to load them all.
function getGamePreStrs() getGameStrs("Text") end
