; What all effects have in common.
sr = 32000
ksmps = 8
nchnls = 1
0dbfs = 1
seed 1

#include "recorder.orc"
