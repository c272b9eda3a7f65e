-- The web's recharge and the reports of mistakes.
local function check(request, names)
    local words = {}
    for name in names:gmatch("%S+") do words[#words + 1] = request.form[name] end
    signed(request.form.sign, table.concat(words), setting("card_pay_signing_key"))
end

page("/mobilepay/logincheck", function(request)
    check(request, "agent game server_id sid")
    return { status = 1, data = request.form.sid }
end)
page("/mobilepay/amountlist", function(request)
    check(request, "game paytype cardtype")
    return '["30","300","50","500","100","1000"]'
end)
page("/mobilepay/order", function(request)
    check(request, "agent game server_id username login_name amount paytype cardtype cardinfo")
    return { status = request.form.cardinfo:find("@0000", 1, true) and 2 or 1, data = "" }
end)
page("/SendFeedBack", function() return "" end)
