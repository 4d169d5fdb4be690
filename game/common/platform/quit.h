#pragma once

// Signs out of the identity service, which may take a moment, and quits the game.
void SignOutAndQuit();
void AskToQuit();  // with a confirmation
