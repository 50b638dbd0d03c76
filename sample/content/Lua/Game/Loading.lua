-- The loading screen, as lines in the log.
local text = ""

Listen("GAME_RefreshLoadingState", function(state) text = state end)
Listen("GAME_UpdateProgress", function(percent) print(text .. " " .. math.floor(percent) .. "%") end)
