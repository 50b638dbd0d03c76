#pragma once
#include <functional>

// Waits for what other threads do in real time, and does `meanwhile` between its looks. When the condition doesn't come
// true within half a minute it throws, which fails the test.
void waitUntil(const std::function<bool()>& condition, const std::function<void()>& meanwhile = {});

// The same while frames pass.
void passUntil(const std::function<bool()>& condition);
