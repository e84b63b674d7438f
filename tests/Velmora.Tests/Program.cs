using Velmora.Tests.Multiplayer.Games;

// Two games that play together need a process each. The tests start them from here.
return OneOfTwo.Play(args);
