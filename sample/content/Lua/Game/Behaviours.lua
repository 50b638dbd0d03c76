-- Objects of the scripts that live on a node of a scene: a BehaviourDelegate there names their class.
local names = {[1] = "Awake", [2] = "Start", [4] = "OnEnable", [8] = "OnDisable", [16] = "OnDestroy"}

function __InvokeSceneBehaviour(object, code)
  trace("__InvokeSceneBehaviour", object.mTransform.name, code)
  local answer = object[names[code]]
  if answer then answer(object) end
end
