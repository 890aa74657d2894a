/*
 * Carries out what the game asks of the service or of a table by turning posted messages into
 * request tasks. The operations of the class pack their arguments into a message under an id;
 * `handle` receives it, finds the row for that id and launches the task named there. A row also
 * ties the task's own outcome events to events of this class, which is where the rest of the game
 * hears the result. Ids without a row go on to `handleEconomy`, so the two methods form one chain.
 * The rows are shared between instances, and the object to act on is passed in at each call.
 */
#include "service/CarromJabber.h"

#include <map>

#include "base/Log.h"
#include "base/Settings.h"
#include "requests/economy/AccountTasks.h"
#include "requests/economy/CampaignTasks.h"
#include "requests/table/ChatTasks.h"
#include "requests/table/InvitationTasks.h"
#include "requests/table/PlayerTasks.h"
#include "requests/table/RelayTasks.h"
#include "requests/table/RematchTasks.h"
#include "requests/table/SeatTasks.h"
#include "requests/table/ShotTasks.h"
#include "service/Dispatch.h"

namespace carrom {

using enum JabberMessageType;
using J = CarromJabber;

// Reads the address from the `game_domain` setting and hands out a reference to one shared object.
// `getGameServer` returns a copy of it, and through that `tableOrService` falls back to it when
// the table id is empty.
const Jid& CarromJabber::GAME_SERVER() {
  // A local static is built on the first call and kept until the program ends, so the setting has
  // to be in place before the address is first asked for; a later change of the setting is not
  // picked up. The language guarantees a single construction even when two threads arrive
  // together.
  static const Jid server(setting("game_domain"));
  return server;
}

// The clearing is done here and not left to the base class, because the events declared in this
// class are destroyed once this body ends, before the base destructor runs. Inside this body they
// still exist, and virtual calls such as `getGameServer` still reach the overrides of this class.
CarromJabber::~CarromJabber() { ClearJabber(false); }

// Defined here and not inline, as the header only forward-declares `LevelStarRatingStruct`. It
// merely posts: the request itself is made by the MSG_GET_SINGLE_PLAYER_INFO row in `handle`, and
// the answer arrives as `OnSinglePlayerCampaignInfoSuccess` or `OnSinglePLayerCampaignInfoError`.
void CarromJabber::getSinglePLayerCampaignInfo(
    const std::vector<std::vector<LevelStarRatingStruct>>& unsent) {
  post(MSG_GET_SINGLE_PLAYER_INFO, unsent);
}

// Launches the row that matches the id. For example, `LeaveCarromTable("t1")` posts
// MSG_LEAVE_TABLE; its row calls `PlayerLeaveTableTask::LeaveTable`, and the task's success event
// is relayed to `OnPlayerLeaveTableSuccess`. `getStoreItems` posts MSG_GET_STORE_ITEMS, which has
// no row here, so that message goes to `handleEconomy`.
void CarromJabber::handle(JabberMessageType id, Message& message) {
  // Built on the first call and then reused for each later one, whichever instance makes it, so a
  // row must take the object from its parameter and never capture `this`. An id may appear once:
  // with a repeated key the map keeps one entry and silently drops the other. The rows for moving,
  // aiming and rotating name no relays, so these live moves raise no success or error event from
  // here.
  static const std::map<JabberMessageType, Launch<J>> rows = {
      {MSG_GET_PLAYER_INFO, request(&GetPlayerInfoTask::GetPlayerInfo,
                                    relay(&GetPlayerInfoTask::OnPlayerInfoSuccess, &J::OnPlayerInfoSuccess),
                                    relay(&GetPlayerInfoTask::OnPlayerInfoError, &J::OnPlayerInfoError))},
      {MSG_GET_PLAYER_INFO_LEADERBOARD,
       request<0>(&GetPlayerInfoLeaderBoardTask::GetPlayerInfo,
                  relay(&GetPlayerInfoTask::OnPlayerInfoSuccess, &J::OnPlayerLeaderBoardInfoSuccess),
                  relay(&GetPlayerInfoTask::OnPlayerInfoError, &J::OnPlayerLeaderBoardInfoError))},
      {MSG_INVITE_FRIENDS,
       request(&InviteFriendsToPrivateTableTask::InviteFriend,
               relay(&InviteFriendsToPrivateTableTask::OnInviteFriendsToPrivateTableSuccess,
                     &J::OnInviteFriendsToPrivateTableSuccess),
               relay(&InviteFriendsToPrivateTableTask::OnInviteFriendsToPrivateTableError,
                     &J::OnInviteFriendsToPrivateTableError))},
      {MSG_CREATE_TABLE,
       request<1>(
           &CreatePrivateCarromTableTask::CreatePrivateCarromTable,
           relay(&CreatePrivateCarromTableTask::onCreatePriveteTableSuccess, &J::OnCreatePriveteTableSuccess),
           relay(&CreatePrivateCarromTableTask::onCreatePriveteTableError, &J::OnCreatePriveteTableError))},
      {MSG_JOIN_PUBLIC_TABLE, request<1>(&JoinPublicTableTask::JoinPublicTable,
                                         relay(&JoinPublicTableTask::OnJoinSuccess, &J::OnJoinSuccess),
                                         relay(&JoinPublicTableTask::OnJoinError, &J::OnJoinError))},
      {MSG_GET_LEADER_BOARD,
       request<0>(&GetCarromLeaderBoardTask::GetLeaderBoard,
                  relay(&GetCarromLeaderBoardTask::OnGetLeaderBoardSuccess, &J::OnGetLeaderBoardSuccess),
                  relay(&GetCarromLeaderBoardTask::OnGetLeaderBoardError, &J::OnGetLeaderBoardError))},
      {MSG_GET_LEVEL_FOR_MULTIPLAYER_INFO,
       request<0>(&GetZelvoGameLevelsTask::GetZelvoGameLevels,
                  relay(&GetZelvoGameLevelsTask::OnLevelListSuccess, &J::OnGetLevelListSuccess),
                  relay(&GetZelvoGameLevelsTask::OnLevelListError, &J::OnGetMutiplayerLevelError))},
      {MSG_GET_REVENGE_LIST,
       request<0>(&GetCarromRevengeTask::GetRevenge,
                  relay(&GetCarromRevengeTask::OnGetRevengeSuccess, &J::OnGetRevengeSuccess),
                  relay(&GetCarromRevengeTask::OnGetRevengeError, &J::OnGetRevengeError))},
      {MSG_LEDGER_DATA, request<2>(&LedgerTask::setLedgerData,
                                   relay(&LedgerTask::OnLedgerSuccess, &J::OnGetLedgerUploadSuccess),
                                   relay(&LedgerTask::OnLedgerError, &J::OnGetLedgerUploadError))},
      {MSG_LEAVE_TABLE,
       request(&PlayerLeaveTableTask::LeaveTable,
               relay(&PlayerLeaveTableTask::OnPlayerLeaveTableSuccess, &J::OnPlayerLeaveTableSuccess),
               relay(&PlayerLeaveTableTask::OnPlayerLeaveTableError, &J::OnPlayerLeaveTableError))},
      {MSG_STAND_UP, request(&PlayerStandUpTableTask::StandUpFromTable,
                             relay(&PlayerStandUpTableTask::OnPlayerStandUpFromTableSuccess,
                                   &J::OnPlayerStandUpFromTableSuccess),
                             relay(&PlayerStandUpTableTask::OnPlayerStandUpFromTableError,
                                   &J::OnPlayerStandUpFromTableError))},
      {MSG_REPLY_GAME_REQUEST,
       request(&ReplyInviteToPrivateTableTask::ReplyInvite,
               relay(&ReplyInviteToPrivateTableTask::OnReplyInviteToPrivateTableSuccess,
                     &J::OnReplyInviteToPrivateTableSuccess),
               relay(&ReplyInviteToPrivateTableTask::OnReplyInviteToPrivateTableError,
                     &J::OnReplyInviteToPrivateTableError))},
      {MSG_SELECT_DESIRED_SEAT,
       request(&SelectDesiredSeatTask::SelectDesiredSeat,
               relay(&SelectDesiredSeatTask::OnSelectDesiredSeatSuccess, &J::OnSelectDesiredSeatSuccess),
               relay(&SelectDesiredSeatTask::OnSelectDesiredSeatError, &J::OnSelectDesiredSeatError))},
      {MSG_GET_INVITATIONLIST,
       request<0>(&GetInvitationListTask::GetInvitationList,
                  relay(&GetInvitationListTask::OnGetInvitationListSuccess, &J::OnGetInvitationListSuccess),
                  relay(&GetInvitationListTask::OnGetInvitationListError, &J::OnGetInvitationListError))},
      {MSG_GET_CARROM_LEVELS,
       request<0>(&GetCarromLevelsTask::GetCarromLevels,
                  relay(&GetCarromLevelsTask::OnLevelListSuccess, &J::OnLevelListSuccess),
                  relay(&GetCarromLevelsTask::OnLevelListError, &J::OnLevelListError))},
      {MSG_GAME_CHAT_ACTION,
       request(&GameChatActionsTask::PerformAction,
               relay(&GameChatActionsTask::OnChatActionSuccess, &J::OnChatActionSuccess),
               relay(&GameChatActionsTask::OnChatActionError, &J::OnChatActionError))},
      {MSG_FRIEND_TABLE_INFO, request<1>(&LeaderboardFriendInfoTask::getLeaderboardFriendInfo,
                                         relay(&LeaderboardFriendInfoTask::OnGetLeaderboardFriendInfoSuccess,
                                               &J::OnGetLeaderboardFriendInfoSuccess),
                                         relay(&LeaderboardFriendInfoTask::OnGetLeaderboardFriendInfoError,
                                               &J::OnGetLeaderboardFriendInfoError))},
      {MSG_BLOCK_CHAT,
       [](J& me, const Dispatch& to, Message& posted) {
         // The payload type has to match what is posted under this id: two strings, the block
         // value first and the table id second. Adding or reordering a posted argument means
         // changing this type as well.
         const auto& [block, table] = posted.as<TypedMessageData<std::tuple<std::string, std::string>>>().data;
         // The relays are handed over when the task is created, ahead of the `BlockChat` call, so
         // both outcomes already have somewhere to go when the request starts.
         auto& task = create<BlockChatTask>(me, to, relay(&BlockChatTask::OnBlockChatSuccess, &J::OnBlockChatSuccess),
               relay(&BlockChatTask::OnBlockChatError, &J::OnBlockChatError));
         // The arguments change places here, as `BlockChat` takes the target first. An empty table
         // id becomes the game server: the pair ("x", "") leads to `BlockChat(GAME_SERVER(),
         // "x")`, while ("x", "t1") goes to the address made from "t1". `BlockChat` runs before
         // `startIfBuilt`, which receives its result.
         startIfBuilt(task, task.BlockChat(me.tableOrService(table), block));
       }},
      {MSG_GET_SINGLE_PLAYER_INFO,
       request<0>(&GetSinglePLayerCampaignInfoTask::getSinglePLayerCampaignInfo,
                  relay(&GetSinglePLayerCampaignInfoTask::OnSinglePlayerCampaignInfoSuccess,
                        &J::OnSinglePlayerCampaignInfoSuccess),
                  relay(&GetSinglePLayerCampaignInfoTask::OnSinglePLayerCampaignInfoError,
                        &J::OnSinglePLayerCampaignInfoError))},
      {MSG_STRIKER_SHOT, request(&ShotSendTask::GetStrikerShot,
                                 relay(&ShotSendTask::OnSendShotSuccess, &J::OnStrikerShotSuccess),
                                 relay(&ShotSendTask::OnSendShotError, &J::OnStrikerShotError))},
      {MSG_SKIP_SINGLE_PLAYER_LEVEL,
       request<0>(&SkipSinglePlayerLevelTask::SkipLevelData,
                  relay(&SkipSinglePlayerLevelTask::OnSkipLevelDataSucess, &J::OnSkipLevelDataSuccess),
                  relay(&SkipSinglePlayerLevelTask::OnSkipLevelDataError, &J::OnSkipLevelDataError))},
      {MSG_MOVE_STRIKER, request(&MoveStrikerTask::MoveStriker)},
      {MSG_AIM_STRIKER, request(&StrikerAimTask::AimStriker)},
      {MSG_PLAY_AGAIN,
       request(&PlayAgainTask::PlayAgain, relay(&PlayAgainTask::OnPlayAgainSuccess, &J::OnPlayAgainSuccess),
               relay(&PlayAgainTask::OnPlayAgainError, &J::OnPlayAgainError))},
      {BUY_OK_CLICKED_REMATCH_SCREEN,
       request(&PlayerChipsBuyingRematchScreenTask::PlayerChipsBuyingRematchScreen,
               relay(&PlayerChipsBuyingRematchScreenTask::OnPlayerChipsBuyingRematchScreenSuccess,
                     &J::OnPlayerChipsBuyingRematchScreenSuccess),
               relay(&PlayerChipsBuyingRematchScreenTask::OnPlayerChipsBuyingRematchScreenCancel,
                     &J::OnPlayerChipsBuyingRematchScreenCancel))},
      {MSG_ROTATE_CARROMMEN, request(&CarromenRotatetask::RotateCarrommen)},
      // A search that was given up ends like a table that was left.
      {MSG_CANCEL_MATCH,
       request(&CancelMatchMakingTask::LeaveTable,
               relay(&CancelMatchMakingTask::OnCancelMatchMakingSuccess, &J::OnPlayerLeaveTableSuccess),
               relay(&CancelMatchMakingTask::OnCancelMatchMakingError, &J::OnPlayerLeaveTableError))},
      {MSG_GET_FEATURELIST,
       request<0>(&GetFeatureListTask::GetFeatureList,
                  relay(&GetFeatureListTask::OnGetFeatureListSuccess, &J::OnGetFeatureListSuccess),
                  relay(&GetFeatureListTask::OnGetFeatureListError, &J::OnGetFeatureListError))},
  };
  // `find` reports an unknown id as `end()`; `operator[]` would have to insert an empty row and is
  // not available on a const map.
  const auto row = rows.find(id);
  // The comparison has to come first, since `end()` must not be dereferenced. Just the chosen arm
  // is evaluated, so `dispatch()` is not called for a message that is passed on to
  // `handleEconomy`.
  row == rows.end() ? handleEconomy(id, message) : row->second(*this, dispatch(), message);
}

}  // namespace carrom
