#pragma once

// Says goodbye to the identity service, which may take a moment, and ends the game.
void SignOutAndQuit();
void AskToQuit();  // the player may stay
