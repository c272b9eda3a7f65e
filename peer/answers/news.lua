-- Updates of the game, bulletins, and the game's reports to tracking services and advertisers.
local package = ("The next version of the game.\n"):rep(20000)
page("/game.apk", function() return package end)
latest = {
    version = "1.7.4.0", platform = "android", is_force = "0", addtime = "1700000000",
    file_path = setting("web_address") .. "/game.apk", file_md5 = md5(package):upper(),
    update_c = "A new campaign\r\nMore generals", correct_c = "Riders no longer lose their way",
}
page("/Updol", function() return { version = latest.version } end)
page("/Updol/download", function() return latest end)

page("/mobileapi/getBulletinInfo", function()
    local welcome = "Welcome to the Warring Kingdoms! Close this message, and tap the picture below \"Server\" to play."
    return { code = 0, data = { { classid = "2", content = welcome } } }
end)
page("/api/newstop.php", function()
    return { { subject = "Welcome", link = setting("forum_page"), date = "2026-01-01" } }
end)

page("/restnew/mobserverinfo", function()
    return { status = 0, data = { is_pay = 0, is_audi = 0, is_pay2 = 0, is_bvpay = ownPay and 1 or 0, is_share = 1 } }
end)

local function told(words, key)
    return function(request)
        local all = {}
        for word in words:gmatch("%S+") do all[#all + 1] = request.query[word] or "" end
        -- The game signs the text with blanks, but sends them as "-". So such a signature can't be checked.
        if table.concat(all):find("-", 1, true) then return "" end
        all[#all + 1] = setting(key or "role_signing_key")
        signed(request.query.sign, unpack(all))
        return ""
    end
end
page("/mobile/register", told("account eq_num ip ad_id"))
page("/mobile/createaccount", told("account nickname serverid eq_num ip ad_id"))
page("/mobile/equipment", told("eq_num ip ad_id"))
page("/mobileapi/createrole", told("username role serverid eq_num ip ad_id", "publisher_tracking_key"))
page("/mobileapi/equipment", told("eq_num ip ad_id", "publisher_tracking_key"))
page(setting("advertising_path"), function(request)
    local form = request.form
    signed(form.code, table.concat({ form.adID, form.IMEI or form.Android_ID, form.taskID, setting("advertising_key") }, ","))
    return ""
end)
