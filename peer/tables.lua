-- Reads the game's own tables, so that prices and rewards match the screens. An XML element becomes a Lua table: its
-- attributes are fields, `element` is its name, `TextValue` its text, and the entries 1, 2, 3 … are its children.
local roots = {}

local function parse(xml)
    local open = { {} }
    for closes, name, attributes, isEmpty, words in xml:gsub("<!%-%-.-%-%->", ""):gmatch("<(/?)([%w_]+)(.-)(/?)>([^<]*)") do
        if closes == "/" then
            table.remove(open)
        else
            local node = { element = name }
            for key, value in attributes:gmatch('([%w_]+)="(.-)"') do node[key] = tonumber(value) or value end
            if isEmpty == "" and words:find("%S") then node.TextValue = words end
            table.insert(open[#open], node)
            if isEmpty == "" then open[#open + 1] = node end
        end
    end
    return open[1][1]
end

-- Returns a table, or a group in it: tableOf("Items"), tableOf("Types", "TrainingTime")
function tableOf(name, group)
    if not roots[name] then
        local file
        for _, folder in ipairs { "StaticData", "Map", "Xml" } do
            file = file or io.open(("%s/%s/%s_zh_CN/%s.xml"):format(contentFolder, folder, folder, name))
        end
        roots[name] = parse(unfolded(file:read("*a")))
        file:close()
    end
    return group and childrenOf(roots[name], group)[1] or roots[name]
end
function childrenOf(node, element)
    local found = {}
    for _, child in ipairs(node) do
        if child.element == element then found[#found + 1] = child end
    end
    return found
end
-- Returns the first entry of a list whose `ident`, or another key, has this value. Also returns its place in the list.
function rowOf(list, value, key)
    for place, row in ipairs(list) do
        if row[key or "ident"] == value then return row, place end
    end
end
