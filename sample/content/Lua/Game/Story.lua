-- Plays the player in the sample run, by touches alone. Each step waits for what should come of it. When that doesn't
-- come, or the server refuses anything, the run ends as a failure.
Story = {patience = 20}  -- real seconds for each wait

require "Tour"
local Routine = require "Routine"

local meadow, quarry = 1001, 1002
local shepherd, miner = 8001, 8002
local whirlwind = 411110003
local pelt, lamp = 301000001, 301000002

local function await(what, condition)
  local result = Routine.waitUntil(function() return Network.refusals > 0 or condition() end, Story.patience)
  if Network.refusals > 0 then error("the server has refused a request", 0) end
  return result or error("waited in vain until " .. what, 0)
end

local function press(button)
  if not Hand.tap("Hud/" .. button) then error("the button " .. button .. " is out of reach", 0) end
  Routine.waitFrames(3)
end

-- The finger comes down a frame later, so the camera must be at rest.
local function tap(thing)
  local point = {x = math.huge, y = 0}
  await("the camera rests", function()
    local feet, before = thing.avatar.worldPosition, point
    point = Engine.Camera.main:worldToScreen({feet.x, feet.y - 0.9, feet.z})  -- height grows toward -y
    return math.abs(point.x - before.x) + math.abs(point.y - before.y) < 2
  end)
  Hand.tapAt(point)
end

local function isShown(thing) return thing.inView and thing.model end

local function awaitShown(what, test)
  return await(what .. " is seen", function() return Scenes.nearest(function(it) return test(it) and isShown(it) end) end)
end

local function awaitScene(id)
  await("the scene " .. id .. " stands", function() return Scenes.current == id and Player.actor():CanMove() end)
end

local function awaitRest() await("the player rests", function() return Player.actor().actionType == 0 end) end

local function talkToTheShepherd()
  tap(awaitShown("the shepherd", function(it) return it.data.kind == Kind.npc end))
  await("the shepherd speaks", function() return Quest.hasMet(shepherd) end)
end

local function rideToTheWolves()
  press("ride")
  await("the player rides", function() return Player.actor().isRideOnMount end)
  press("quest")
  await("the player is at the wolves", function() return Player.actor().currentPoint.x > 19 end)
  awaitRest()
end

local function fightAWolf()
  local wolf = awaitShown("a wolf", FightControl.CanAttack)
  tap(wolf)
  await("the wolf is hit", function() return wolf.data.hp < wolf.data.maxHp end)
  awaitRest()
  press("skill")
  await("the skill kills it", function() return wolf.isDead and not SkillDataCenter.IsCanUseSkill(whirlwind) end)
end

local function autoBattleFor(item, count)
  press("auto")
  await("auto-battle has it all", function() return Bag.count(item) == count end)
  await("the ground is clear", function()
    return not Scenes.nearest(function(thing) return thing.data.kind == Kind.drop end)
  end)
  press("auto")
  awaitRest()
end

local function goToTheMiner()
  press("quest")
  awaitScene(quarry)
  await("the miner speaks", function() return Quest.hasMet(miner) end)
end

local function clearTheDungeon()
  press("dungeon")
  awaitScene(Dungeon.id)
  autoBattleFor(lamp, 1)
  await("the dungeon is won", function() return Dungeon.stars end)
  press("dungeon")
  awaitScene(quarry)
end

local function tellEverybody()
  await("the chat is there", function() return Chat.isOnline end)
  press("voice")
  Routine.wait(1)  -- so long the player speaks
  press("voice")
  await("the voice comes back", function() return Chat.voicesHeard == 1 end)
end

local function play()
  awaitScene(meadow)
  Tour()
  talkToTheShepherd()
  rideToTheWolves()
  fightAWolf()
  autoBattleFor(pelt, 3)
  goToTheMiner()
  clearTheDungeon()
  tellEverybody()
  press("leave")
  await("the player has left", function() return Game.over end)
end

function Story.begin()
  Routine.start(function()
    local fine, why = xpcall(play, debug.traceback)
    if fine then return end
    ScriptLog.error("The story breaks off: " .. why)
    Engine.Application.quit(1)
  end)
end
