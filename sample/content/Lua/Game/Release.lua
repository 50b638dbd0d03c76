-- Which release of the game this is.
return "first release"
