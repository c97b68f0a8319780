#pragma once

#include <string>
#include <utility>
#include <vector>

// A zip archive with these files: {{"configs/ShopConfig.xml", "<root/>"}}.
std::string MakeZip(const std::vector<std::pair<std::string, std::string>>& files);
