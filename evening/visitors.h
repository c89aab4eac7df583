#pragma once

// Some players without programs do by chance whatever the local world answers: the seed says who, where and what. The
// world must outlive them, and give back all that is theirs. What goes wrong is told with the command that plays it
// again.
bool playVisitors(unsigned seed, bool fDazmora);
