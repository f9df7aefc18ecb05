#include "games/make_ten/saved.h"

#include "engine/scene/data.h"
#include "games/make_ten/rules.h"

namespace ten {

using arcade::Content;
using arcade::Data;

const arcade::BlockFormat kFormat{
    .pitch = kCellSize + kCellDistance,
    .write = [](Content number, Data localPosition, int sortingOrder) -> Data {
      return {{"faceValue", number}, {"localPosition", localPosition}, {"sortingOrder", sortingOrder}};
    },
    .read =
        [](const Data& data) {
          const int number = data.at("faceValue").get<int>();
          if (number >= 1 && number <= kHighestNumber) return number;
          throw std::runtime_error(engine::Join("The saved run has the unknown number ", number));
        },
};

}  // namespace ten
