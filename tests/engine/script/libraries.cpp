/*
 * Runs short Lua scripts in a machine and compares what they return, as text, with a table. The
 * cases cover what scripts can reach, how sockets, JSON and the functions of Lua 5.1 behave, and
 * which message a failure gives. Modules come from a map in the fixture instead of from files.
 * Within one test the rows share a machine, so globals and settings made by one row are there for
 * the next.
 */
#include <gtest/gtest.h>

#include <map>

#include "engine/clock.h"
#include "engine/script/script_log.h"
#include "engine/script/script_machine.h"
#include "tests/engine/script/outcome.h"
#include "tests/stepping.h"

using namespace engine;

namespace {

struct Case {
  const char *script, *result;
};

class ScriptLibraries : public testing::Test {
 protected:
  std::string run(const std::string& text) { return outcomeOf(*machine, text); }
  void check(std::initializer_list<Case> cases) {
    for (auto& each : cases) EXPECT_EQ(run(each.script), each.result) << each.script;
  }

  Stepped stepped;
  // Has to be declared before the machine: members end in reverse order, and the machine's loader
  // reads this map. The loader looks in it when a module is asked for, so a test may fill it after
  // the machine is made.
  std::map<std::string, std::string> scripts;
  std::unique_ptr<ScriptMachine> machine = std::make_unique<ScriptMachine>([this](const std::string& name) {
    auto found = scripts.find(name);
    if (found == scripts.end()) throw std::runtime_error("no script " + name);
    return found->second;
  });
};

TEST_F(ScriptLibraries, FindOnlyScripts) {
  // A dot in the name becomes a slash for the loader, while the script gets the dotted name as its
  // argument. The three bytes in front are the UTF-8 byte order mark, which has to be skipped.
  scripts["Game/Hero"] = "\xEF\xBB\xBFlocal name = ... return {name = name}";
  scripts["Broken"] = "return 1 +";
  scripts["tools/init"] = "#!/usr/bin/lua\nreturn debug.traceback():match '%S+:2'";
  check({
      {"return require('Game.Hero').name, require('Game.Hero') == require 'Game.Hero'", "Game.Hero True"},
      {"return select(2, pcall(require, 'Broken'))", "Broken:1: unexpected symbol near <eof>"},
      {"return select(2, pcall(require, 'Nobody')):match('no script Nobody')", "no script Nobody"},
      {"return (require 'tools')", "tools.init:2"},
  });
}

TEST_F(ScriptLibraries, ReachNoFilesAndPrograms) {
  // The clock is held still so that os.time gives exactly this second, which lies in 2023.
  the<Clock>().hold(Clock::Utc(std::chrono::seconds(1700000000)));
  // Compiled chunks are refused, while text loads even when mode 'b' is asked for. What scripts
  // may not reach is absent or answers as if there were no such file or variable.
  check({
      {"return dofile, loadfile, os.execute, debug.getregistry, package.loadlib, require 'os' == os",
       "none none none none none True"},
      {"return load(string.dump(function() end)), (load('return x', 'n', 'b', {x = 5}))()", "none 5"},
      {"return os.time(), os.date('!%Y'), os.time({year = 2020, month = 1, day = 1, hour = 12}) > 0",
       "1700000000 2023 True"},
      {"\nos.date('%Ez')", "text:2: bad argument #1 to 'date' (invalid conversion specifier '%Ez')"},
      {"return os.getenv 'PATH', os.difftime(5, 3), package.path .. package.cpath", "none 2 "},
      {"return tostring(os.getenv 'HOME'), os.setlocale(), os.setlocale 'cs_CZ'", "nil C none"},
      {"return io.open '/etc/passwd'", "none /etc/passwd: No such file or directory 2"},
      {"return io.popen 'ls', io.read(), pcall(io.lines, 'x')", "none none False x: No such file or directory"},
      {"local i = debug.getinfo(1) return i.short_src, i.currentline, i.func", "text 1 none"},
      {"return debug.getmetatable(socket.tcp()), debug.getmetatable('').__index == string", "False True"},
      {"io.write('a', 1):write('b\\nc') io.stderr:write 'd' print 'e' io.write 'f'", ""},
      {"\nio.write(nil)", "text:2: bad argument #1 to 'write' (string expected, got nil)"},
  });
  // The f was written without a line break; ending the machine brings the unfinished line into the
  // log.
  machine.reset();
  for (const char* line : {"a1b", "cde", "f"}) EXPECT_TRUE(the<ScriptLog>().has(line)) << line;
}

TEST_F(ScriptLibraries, SocketsStayInTheirPlace) {
  // A method of one kind of socket refuses the other kind. Port 0 lets the system choose a free
  // one. select lists a ready socket by number and also by the socket itself, so r[s] is 1. A
  // digit count of -2147483648 has no positive counterpart in 32 bits and still gives 8 upper-case
  // digits.
  check({
      {"local u, t = socket.udp(), socket.tcp() return getmetatable(u), getmetatable(t), u.setfd, t.setfd, "
       "socket.__unload",
       "False False none none none"},
      {"return pcall(socket.tcp().settimeout, socket.udp(), 1)", "False bad argument #1 to '?' (tcp{any} expected)"},
      {"return socket.skip(1, 'a', 'b'), pcall(function() socket.skip(-14) end)", "b False text:1: a negative count"},
      {"return (pcall(socket.select, {{getfd = function() return 1e10 end}}, nil, 0))", "False"},
      {"local s = assert(socket.bind and 1 or socket.tcp4()) s:bind('127.0.0.1', 0) s:listen() local c = socket.tcp4() "
       "c:connect(s:getsockname()) local r, w, e = socket.select({s}, {c}, 1) "
       "return r[1] == s, r[s], w[1] == c, e, select(3, socket.select({c}, nil, 0))",
       "True 1 True none timeout"},
      {"return bit.band(7, 3), bit.tohex(255, -2147483648), bit.tohex(10), bit == require 'bit', socket == require "
       "'socket.core'",
       "3 000000FF 0000000a True True"},
  });
}

TEST_F(ScriptLibraries, KeepWhatLua51Had) {
  // What the module defines goes into its own table, so size and area stay unknown outside;
  // package.seeall still lets it reach math.
  scripts["old/shapes"] =
      "local print = print module('old.shapes', package.seeall) "
      "function area(x) return x * math.pow(x, 1) end size = 3";
  // setfenv takes a function or a level: 1 is the running function, 2 its caller. In the row with
  // level 2 the caller's globals are replaced, so setfenv has to be handed over as s to be called
  // afterwards.
  check({
      {"return unpack({1, 2}), loadstring('return ...')(7), math.mod(7, 4), gcinfo() > 0", "1 7 3 True"},
      {"return table.getn({1, 2}), table.maxn({[2.5] = 1, x = 1}), table.foreach({a = 1}, function(k, v) return k .. v "
       "end), "
       "table.foreachi({5, 6}, function(i, v) return i == 2 and v or nil end), string.gfind('ab', '.')()",
       "2 2.5 a1 6 a"},
      {"local s = require 'old.shapes' return s.area(3), old.shapes == s, s._NAME, s._PACKAGE, size, area",
       "9 True old.shapes old. none none"},
      {"local function f() return x end setfenv(f, {x = 5}) return f(), getfenv(f).x, x, getfenv() == _G, getfenv(0) "
       "== _G",
       "5 5 none True True"},
      {"local function f() setfenv(1, {x = 6}) return x end return f(), x", "6 none"},
      {"local function f() setfenv(2, {x = 7, s = setfenv}) end f() return x, s(1, {})", "7"},
      {"\ngetfenv(50)", "text:2: there is no function at this level"},
      {"\nsetfenv(print)", "text:2: bad argument #2 to \"setfenv\" (table expected, got nil)"},
  });
}

TEST_F(ScriptLibraries, JsonKeepsNumbersExact) {
  // 9007199254740993 is 2^53 + 1 and would change as a double. Fractions are written with 14
  // digits, so 100 * 1.1, which is slightly above 110, comes out as 110.
  check({
      {"return cjson.encode({12, 9007199254740993, 2.5, 3.0, 100 * 1.1, 2^53, 1e300, 'x', false, cjson.null})",
       R"([12,9007199254740993,2.5,3,110,9007199254740992,1e+300,"x",false,null])"},
      {"local t = cjson.decode('{\"id\":9007199254740993,\"list\":[1,2.50,null,18446744073709551615]}') "
       "return t.id, #t.list, t.list[2], t.list[3] == cjson.null, t.list[4]",
       "9007199254740993 4 2.5 True 18446744073709551615"},
  });
}

TEST_F(ScriptLibraries, JsonHasItsSettings) {
  // e gives the text or the message of the failure; d gives the value, or false when decoding
  // fails. Both use the global j, whose settings stay from row to row, so the order of the rows
  // below matters.
  run("j = cjson.new() function e(v) return select(2, pcall(j.encode, v)) end "
      "function d(t) local ok, v = pcall(j.decode, t) return ok and v end");
  // With the sparse settings true, 2, 3 a table of up to 3 places is written as a list. {'one',
  // [4] = 'x'} has 4 places and 2 values, and 4 is not more than 2 × 2, so it is a list too. {[5]
  // = 'x'} has 5 places for 1 value and becomes an object, or an error once the first setting is
  // false.
  check({
      {"return j.encode_sparse_array(), j.encode_max_depth(), j.decode_max_depth(), j.encode_number_precision()",
       "True 1000 1000 14"},
      {"return j.encode_keep_buffer(), j.encode_invalid_numbers(), j.decode_invalid_numbers(), "
       "j.encode_empty_table_as_object(), j.decode_array_with_array_mt(), j._NAME, j._VERSION",
       "True False True True False cjson 2.1.0"},
      {"return e{a = {}}, e{[5000] = 1}, e{1, nil, 3}, e{[1] = 1, ['2'] = 2} == '{\"1\":1,\"2\":2}'",
       R"({"a":{}} {"5000":1} [1,null,3] True)"},
      {"return j.new().encode_keep_buffer 'off', j.encode_sparse_array(true, 2, 3)", "False True 2 3"},
      {"return e{[3] = 'x'}, e{'one', [4] = 'x'}, e{[5] = 'x'}", R"([null,null,"x"] ["one",null,null,"x"] {"5":"x"})"},
      {"j.encode_sparse_array(false) return e{[5] = 'x'}", "encode: the list has too many gaps"},
      {"j.encode_max_depth(2) return e{{}}, e{{{}}}", "[{}] encode: the table is nested too deeply"},
      {"j.decode_max_depth(2) return #d '[[]]', d '[[[]]]'", "1 False"},
      {"j.encode_number_precision(3) return e(1 / 3), cjson.encode(1 / 3)", "0.333 0.33333333333333"},
      {"return pcall(j.encode_number_precision, 17)",
       "False bad argument #1 to '?' (expected integer between 1 and 16)"},
      {"local refused = e(1 / 0) j.encode_invalid_numbers(true) local written = e{1 / 0, -1 / 0} "
       "j.encode_invalid_numbers 'null' return refused, written, e(0 / 0), j.encode_invalid_numbers()",
       "encode: JSON has no infinite numbers [Infinity,-Infinity] null null"},
      {"local t = d '[0x10, 007, +1, -inf, Infinity]' j.decode_invalid_numbers(false) "
       "return t[1], t[2], t[3], t[4] == -1 / 0, t[5] == 1 / 0, d '0x10', d '007', d 'nan', d '0.5'",
       "16 7 1 True True False False False 0.5"},
      {"return e(j.empty_array), e(setmetatable({}, j.empty_array_mt)), e(setmetatable({x = 1}, j.array_mt))",
       "[] [] []"},
      {"j.encode_empty_table_as_object(false) return e{}", "[]"},
      {"j.decode_array_with_array_mt(true) return getmetatable(d '[]') == j.array_mt, getmetatable(d '{}')",
       "True none"},
      {"return e 'a/\"\\\\\\n\\1\\127\\200'", R"("a\/\"\\\n\u0001\u007f)"
                                              "\xC8\""},
      {"return d [[\"\\u00e9\\ud83d\\ude00\\/\"]], d [[\"\\ud83d\"]], d [[\"\\ude00\"]], d [[\"\\x\"]], #d "
       "[[\"\\u0000\"]]",
       "é😀/ False False False 1"},
      {"return d '[1,]', d '{1:2}', d '[1 2]', d '1 2', d '', d '-', d '.5', d 'nulL', d '\"x', d '{\"a\"}', d ' [ ] ' "
       "~= false",
       "False False False False False False False False False False True"},
      {"local s = require('cjson.safe').new() return s.decode '{'", "none decode: a key was expected at character 2"},
      {"return pcall(cjson.encode, print)", "False encode: JSON has no function"},
      {"local t = {} t.t = t return require('cjson.safe').encode(t)", "none encode: the table is nested too deeply"},
  });
}

// Whatever they are given, the libraries may only fail. Left out is what waits for others.
TEST_F(ScriptLibraries, SurviveCarelessCalls) {
  // values holds nil, so its length comes from table.pack's n. For i = k = 1 the third argument is
  // value number 3, which is 0. The 33 values make 1089 calls for each function, so more than
  // 10000 calls prove that at least ten functions were tried. Failures end in pcall; the script
  // itself has to reach its last line.
  EXPECT_EQ(run(R"(
    local nan, calls = 0 / 0, 0
    local values = table.pack(nil, true, 0, 1, -1, 2.5, nan, 1 / 0, 1e10, 2^31, -2^31, math.mininteger, math.maxinteger,
      "", "x", "%d", "1e10", "\0", ("["):rep(1e4), {}, {1, 2}, {{}}, setmetatable({}, {__index = error, __len = error}),
      {getfd = function() return -2^31 end}, {getfd = function() return "1e10" end, dirty = print}, function() end, error,
      io.stdout, socket.tcp(), socket.udp(), coroutine.create(print), cjson.null, cjson.empty_array)
    local slow = {"sleep", "connect", "toip", "tohostname", "getaddrinfo", "getnameinfo", "accept", "receive",
      "receivefrom", "rep", "collectgarbage", "yield", "require", "error", "wrap", "select"}
    for _, name in ipairs(slow) do slow[name] = true end
    local function try(library)
      for name, f in pairs(library) do
        if type(f) == "function" and not slow[name] then
          for i = 1, values.n do
            for k = 1, values.n do
              pcall(f, values[i], values[k], values[(i + k) % values.n + 1])
              calls = calls + 1
            end
          end
        end
      end
    end
    for _, library in ipairs {cjson.new(), io, os, debug, bit, package, {getfenv = getfenv, setfenv = setfenv,
                              loadstring = loadstring, module = module, unpack = unpack}, io.stdout} do try(library) end
    for i = 1, values.n do pcall(socket.select, {values[i]}, {values[i]}, 0) end
    return calls > 10000)"),
            "True");
}

}  // namespace
