#include "sample_folder.h"

// The one source that names the checkout, so that checkouts share all other compiled files.
const std::filesystem::path sampleFolder = SAMPLE_FOLDER;
