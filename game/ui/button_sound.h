#pragma once

void PlayButtonSound();  // the click of the lobby's buttons
