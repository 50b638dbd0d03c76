-- What the player carries, and what lies on the ground.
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

function DropItemModel.OnLoad(drop)
  local looks = drop.data.extData
  looks.dropItemType, looks.color = goods, Game.row("item", drop.data.cid).color
  local own = Quellin.GlobalVar.player.model  -- the ground is flat
  drop.model.worldPosition = {drop.data.px, own and own.worldPosition.y or 0, drop.data.py}
end
