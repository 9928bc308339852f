#pragma once

// The player of the gallery is signed in and has cleared so many stages; what his windows report is done.
void LetPlay(int stages);
