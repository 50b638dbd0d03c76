-- What the player carries, and what lies on the ground.
local Routine = require "Routine"

Bag = {}

local mostOfAKind, goods = 10, 1
local counts = {}  -- by the item's id

function Bag.count(item) return counts[tonumber(item)] or 0 end

Network.on(80400232, function(gain)
  for _, item in ipairs(gain.item_list) do
    counts[item.id] = Bag.count(item.id) + item.amount
    print(("You pick up: %s (%d)"):format(Game.row("item", item.id).name, counts[item.id]))
  end
end)

PackData = {}

function PackData.GetLeftCountById(item) return mostOfAKind - Bag.count(item) end  -- how many more fit into the bag

DropItemModel = {}

-- The copy of what the player has picked up, which nobody else takes away.
local function flyToThePlayer(copy)
  local steps = 10
  for left = steps, 1, -1 do
    Routine.wait()
    local own = Quellin.GlobalVar.player
    if not copy.model or not own or not own.avatar then break end
    local here, there = copy.model.worldPosition, own.avatar.worldPosition
    local function nearer(axis) return here[axis] + (there[axis] - here[axis]) / left end
    copy.model.worldPosition = {nearer "x", nearer "y", nearer "z"}
  end
  ThingUtil.removeThing(copy.data.roleId, false)
end

function DropItemModel.OnLoad(drop)
  local looks = drop.data.extData
  looks.dropItemType, looks.color = goods, Game.row("item", drop.data.cid).color
  local own = Quellin.GlobalVar.player.model  -- the ground is flat
  drop.model.worldPosition = {drop.data.px, own and own.worldPosition.y or 0, drop.data.py}
  if looks.isEffect then Routine.start(flyToThePlayer, drop) end
end
