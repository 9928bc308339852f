#pragma once

// The player of the gallery is signed in, has friends and letters, and has cleared so many stages; what his
// windows report is done. Who needs more of him, or of the game server, adds it here.
void LetPlay(int stages);
