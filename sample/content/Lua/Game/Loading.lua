-- The loading screen, as a line in the log for each third of the way.
local text, shown = "", nil

Listen("GAME_RefreshLoadingState", function(state) text = state end)
Listen("GAME_UpdateProgress", function(percent)
  if percent // 34 == shown then return end
  shown = percent // 34
  print(text .. " " .. math.floor(percent) .. "%")
end)
