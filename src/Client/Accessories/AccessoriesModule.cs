/*
 * Routes the server's avatar messages into the session's state. Handlers set up in Register store
 * metadata, fill the shop repository or invoke the listeners of AccessoriesAccess, while OnProfile
 * hands the player's highlights to HighlightManager.
 */
using System.Text;
using Pavuro.Client.Session;

namespace Pavuro.Client.Accessories;

/// <summary>Avatars and their accessories.</summary>
public sealed class AccessoriesModule : GameModule
{
    public override void Register(MessageDispatcher messages)
    {
        messages.On<AvatarEditInitialized>(edit => Game.AvatarMetaDataWoMap = new(new(edit.MetaData)));
        messages.On<AvatarMetaDataUpdated>(update =>
        {
            var avatar = new QbAvatarMetaData(new BytePacker(update.MetaData));
            Log.Info($"{avatar}");
            Game.AvatarMetaDataWoMap.Add(update.Avatar, avatar);
        });
        messages.On<ActiveAvatarSent>(avatar => Game.OnActiveAvatar.All?.Invoke(avatar.Avatar));
        messages.On<AvatarShopListed>(list =>
        {
            // AddItem keeps the first avatar in a slot and logs an error for a second, so listing
            // a slot again doesn't update its price.
            foreach (var (id, record) in list.Avatars)
                Game.AvatarShopRepository.AddItem(new(id, record));
        });
        messages.OnQuery(QueryType.AccessoryUserData,
            (data, _) => Game.ReceivedAccessoryData.All?.Invoke(Encoding.UTF8.GetString(data.ToArray())));

        messages.OnAnswer<SetActiveAvatar>(_ => Game.OnActiveAvatarSet.All?.Invoke());
        messages.OnAnswer<SetAvatarAccessorySlot>(static answer =>
        {
            if (!answer.IsDone)
                Log.Error("SetAvatarAccessorySlot operation failed");
        });
    }

    /// <summary>
    /// Init copies the dictionary, so Highlights mustn't be null here.
    /// </summary>
    public override void OnProfile(ProfileMetaDataSent profile) => HighlightManager.Init(profile.Highlights!);
}
