#pragma once

namespace engine {

// Lua that runs before any other script. Scripts can change the globals of its functions: no function of Lua's that
// they don't have may get there.

// Takes away what reaches the machine we run on, and what would end the client.
constexpr const char* sandbox = R"(
local findScript, seconds, output, write = ...

local load = load
function _G.load(chunk, name, _, ...) return load(chunk, name, "t", ...) end  -- compiled code could do anything
dofile, loadfile = nil, nil

-- The bit library writes past its buffer for the lowest of all numbers of digits.
bit = require "bit"
local tohex, tobit = bit.tohex, bit.tobit
function bit.tohex(number, digits)
  digits = tobit(digits or 8)
  return tohex(number, digits < -8 and -8 or digits)
end

-- The socket library trusts what stands in the classes of its objects, and in their files.
socket = require "socket.core"
for _, name in ipairs {"tcp{master}", "tcp{client}", "tcp{server}", "udp{connected}", "udp{unconnected}"} do
  local class = debug.getregistry()[name]
  class.__metatable, class.__index.setfd = false, nil
end
socket.__unload = nil
function socket.skip(count, ...)
  if count < 0 then error("a negative count", 2) end
  return select(count + 1, ...)
end

-- It also waits for tables that tell their file by a method `getfd`, and ends the client if that is no possible one.
local wait, mostFiles, tonumber = socket.select, socket._SETSIZE, tonumber
local function guarded(sockets)
  local guards = {}
  for i, each in ipairs(sockets or {}) do
    local file = each.getfd and tonumber(each:getfd()) or -1
    if file > mostFiles then file = mostFiles end  -- is refused
    local dirty = each.dirty and each:dirty()
    guards[i] = {getfd = function() return file end, dirty = function() return dirty end, socket = each}
  end
  return guards
end
local function plain(guards)
  local sockets = {}
  for i, guard in ipairs(guards) do sockets[i], sockets[guard.socket] = guard.socket, i end
  return sockets
end
function socket.select(readers, writers, timeout)
  local readable, writable, problem = wait(guarded(readers), guarded(writers), timeout)
  return plain(readable), plain(writable), problem
end

os = {clock = seconds, date = os.date, time = os.time, difftime = os.difftime, getenv = function() return nil end}
function os.setlocale(name) return (not name or name == "" or name == "C" or name == "POSIX") and "C" or nil end
debug = {
  traceback = debug.traceback, getinfo = debug.getinfo,
  getmetatable = getmetatable, setmetatable = setmetatable,  -- the plain ones, which keep to `__metatable`
}
package.searchers[2], package.searchers[3], package.searchers[4] = findScript, nil, nil
package.loadlib, package.searchpath, package.path, package.cpath = nil, nil, "", ""

-- There are no files: who asks for one hears that it isn't there, and what is written goes to the log.
local function missing(name) return nil, tostring(name) .. ": No such file or directory", 2 end
local function standard(name)
  if type(name) == "string" then error(select(2, missing(name)), 2) end
  return output
end
local function nothing() end
local function done() return true end
output.write, output.read, output.seek = write, nothing, nothing
output.flush, output.close, output.setvbuf = done, done, done
function output.lines() return nothing end
io = {
  stdin = output, stdout = output, stderr = output, input = standard, output = standard,
  write = write, read = nothing, flush = done, close = done,
  open = missing, popen = missing, tmpfile = function() return missing "tmpfile" end,
  lines = function(name)
    if name then error(select(2, missing(name)), 2) end
    return nothing
  end,
  type = function(value) return value == output and "file" or nil end,
}
package.loaded.os, package.loaded.debug, package.loaded.io = os, debug, io
)";

// Gives back what Lua 5.1 had: finished scripts are full of it.
constexpr const char* olderLua = R"(
local getinfo, getupvalue, upvaluejoin = ...
local globals, pairs, ipairs, type, tonumber, error = _G, pairs, ipairs, type, tonumber, error

unpack, loadstring = table.unpack, load
string.gfind, math.mod = string.gmatch, math.fmod
package.loaders = package.searchers
function math.pow(x, y) return x ^ y end
function gcinfo() return math.floor(collectgarbage "count") end

local function check(value, kind, place, name)
  if type(value) == kind then return end
  error(('bad argument #%d to "%s" (%s expected, got %s)'):format(place, name, kind, type(value)), 3)
end

function table.getn(list) return #list end
function table.maxn(numbers)
  local highest = 0
  for key in pairs(numbers) do
    if type(key) == "number" and key > highest then highest = key end
  end
  return highest
end
local function visit(entries, walk, visitor)
  for key, value in walk(entries) do
    local result = visitor(key, value)
    if result ~= nil then return result end
  end
end
function table.foreach(entries, visitor) return visit(entries, pairs, visitor) end
function table.foreachi(list, visitor) return visit(list, ipairs, visitor) end

-- Functions find their globals in an upvalue "_ENV", which those of one file share. Those that use none have none.
local function placeOfGlobals(f)
  local place, name = 0, nil
  repeat
    place = place + 1
    name = getupvalue(f, place)
  until not name or name == "_ENV"
  return name and place
end
local function functionAt(level)  -- as the caller of our caller counts
  level = tonumber(level)
  local info = level and level >= 0 and getinfo(level + 2, "f")
  return info and info.func or error("there is no function at this level", 3)
end
local function setGlobals(f, environment)
  local place = placeOfGlobals(f)
  if place then upvaluejoin(f, place, function() return environment end, 1) end
end

function getfenv(f)
  if f == 0 then return globals end
  if type(f) ~= "function" then f = functionAt(f or 1) end
  local place = placeOfGlobals(f)
  return place and select(2, getupvalue(f, place)) or globals
end
function setfenv(f, environment)
  check(environment, "table", 2, "setfenv")
  if type(f) == "function" then
    setGlobals(f, environment)
    return f
  end
  local found = functionAt(f)
  setGlobals(found, environment)  -- and it stays ours: it may be one that scripts have no other way to
end

function package.seeall(module)
  check(module, "table", 1, "seeall")
  local metatable = getmetatable(module) or {}
  metatable.__index = globals
  setmetatable(module, metatable)
end
function module(name, ...)
  check(name, "string", 1, "module")
  local made = package.loaded[name]
  if type(made) ~= "table" then
    made = globals
    for part in name:gmatch "[^.]+" do
      local inner = rawget(made, part)
      if inner == nil then
        inner = {}
        rawset(made, part, inner)
      elseif type(inner) ~= "table" then
        error("name conflict for module '" .. name .. "'", 2)
      end
      made = inner
    end
    package.loaded[name] = made
  end
  if rawget(made, "_NAME") == nil then
    made._M, made._NAME, made._PACKAGE = made, name, name:match "^.*%." or ""
  end
  setGlobals(functionAt(1), made)
  for _, option in ipairs {...} do option(made) end
end
)";

}  // namespace engine
