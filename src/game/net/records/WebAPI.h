#pragma once

#include <string_view>

// The game server's paths.
namespace game::WebAPI {

using Path = std::string_view;

inline constexpr Path TIME = "time";  // plain, without an envelope

// --- The player's state
inline constexpr Path GAME_CACHE_DOWN_ALL = "api/table/get/all";
inline constexpr Path GAME_CACHE_UPLOAD_ALL = "api/table/set/all";
inline constexpr Path GAME_CACHE_UPLOAD_CHANGE = "api/table/set";
inline constexpr Path GAME_CACHE_LOGS_UPLOAD = "api/table/log";

// --- Accounts
inline constexpr Path ACCOUNT_LOGIN = "api/account/login";
inline constexpr Path ACCOUNT_FIND = "api/account/find";
inline constexpr Path ACCOUNT_LINK = "api/account/link";
inline constexpr Path ACCOUNT_UNLINK = "api/account/unlink";
inline constexpr Path ACCOUNT_ALL = "api/account/all";
inline constexpr Path ACCOUNT_LOGOUT = "api/account/logout";
inline constexpr Path USER_FIND = "api/user/find";
inline constexpr Path USER_WITHDRAW = "api/user/withdraw";
inline constexpr Path USER_TIMEZONE = "api/user/timezone";
inline constexpr Path USER_NAME_CHANGE = "api/user/name/change";
inline constexpr Path PUSH_AGREE = "api/user/push/agree";

// --- Support
inline constexpr Path CS_REQUEST = "api/user/cs/request";
inline constexpr Path CS_REQUEST_GUEST = "api/user/cs/request/guest";

// --- Letters, shop
inline constexpr Path MAIL_LIST = "api/mail/all";
inline constexpr Path MAIL_OPEN = "api/mail/open";
inline constexpr Path MAIL_SEND = "api/mail/send";
inline constexpr Path COUPON_USE = "api/coupon/use";
inline constexpr Path SHOP_BUY = "api/shop/buy";
inline constexpr Path SHOP_BUY_CHECK = "api/shop/check";
inline constexpr Path SHOP_BUY_OTHER = "api/shop/buy/other";

// --- Other players
inline constexpr Path CHALLENGE_LOBBY = "api/challenge/lobby";
inline constexpr Path CHALLENGE_MYRANK = "api/challenge/myrank";
inline constexpr Path FRIEND_ALL = "api/friend/all";
inline constexpr Path FRIEND_RECOMMEND = "api/friend/recommend";
inline constexpr Path FRIEND_REQUEST = "api/friend/request";
inline constexpr Path FRIEND_APPROVE = "api/friend/approve";
inline constexpr Path FRIEND_DELETE = "api/friend/delete";
inline constexpr Path FRIEND_FIND = "api/friend/find";
inline constexpr Path FRIEND_HEART_SEND = "api/friend/heart/send";
inline constexpr Path FRIEND_HEART_RECEIVE = "api/friend/heart/receive";

}  // namespace game::WebAPI
