-- The game's server has this one: the client fetches it before the login.
return "second release"
