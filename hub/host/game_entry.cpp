#include "hub/host/game_entry.h"

namespace kivora {

REGISTER_RECORD(PromotedGameSettings, isPromotedGame, availableCountryCodes, promotedURL, packageName);
REGISTER(GameEntry, displayName, gameID, gamePackageName, loadFromStreamingAssets, promotedGameSettings,
         serverLocation, gameAssetBundleName, resourcesAssetBundleName, openingSceneName, icon,
         balanceRequiredToUnlock, minutesToUnlock, recordLabel, recordPrefName, notificationTitle,
         notificationMessage, notificationIconName, OnBeforeSceneLoad, OnBecomeUnlocked);
REGISTER_RECORD(GameEntriesConfiguration, name, games);

}  // namespace kivora
