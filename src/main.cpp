// The entry of both programs; each is built for its own release.
#include "runtime/guest/memory.h"
#include "runtime/guest/release.h"
#include "src/skyrend_app.h"

const guest::Release guest::kRelease = guest::Release::SKYREND_RELEASE;

int main(int argc, char** argv) {
  guest::ReportFaults();
  rex::RunWindowedApp(argc, argv, shell::SkyrendApp::Create);
}
