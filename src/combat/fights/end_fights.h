#pragma once

namespace client {

// For the world's end, which drops all timer jobs: puts back whatever in fights would wait for such a job.
void endFights();

}  // namespace client
