#pragma once

// Text ids of the friends screen.
namespace Texts {
constexpr int wantsToBeFriend = 5677, removeFriend = 1768, isOnline = 5685, online = 5686, nowhereToJoin = 5687,
              invitation = 3, socialNotice = 1610, socialFriendDoesNotPlay = 1615, findSocialFriends = 5688,
              noSocialFriends = 5690;

// Results of a friend request.
constexpr int requestSent = 2037, requestFailed = 2038, cannotBeFriend = 2039, friendAlready = 2040,
              requestRefused = 2041, noRequestNow = 2042;
}  // namespace Texts
