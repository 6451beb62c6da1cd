using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>Tools to remove other players, and the permissions for them.</summary>
static class ModerationTools
{
    /// <summary>Administrators can use them everywhere, owners in build mode.</summary>
    internal static bool IsAllowed => QBGameControllerBase.LocalPlayerOrNull is { IsTourist: false } own
        && (own.UserProfileData.IsAdmin
            || QBGameControllerBase.GameMode == QBGameMode.Edit && own.PlanetOwnership == PlanetOwnershipType.Owner);

    /// <summary>Only an extension of the protocol identifies guests, who have no account.</summary>
    internal static bool CanManage(QBPlayer player) =>
        IsAllowed && (!player.IsTourist || QBGameControllerBase.Game.Peer.UsesExtensions);

    /// <summary>Opens the tools for administrators. Owners get a confirmation for removing the player's permission to build.</summary>
    /// <param name="place">A component of the calling screen.</param>
    /// <param name="adminTools">Has an <see cref="AdminToolController"/> component.</param>
    internal static void OpenTools(Component place, QBPlayer player, SceneObject adminTools)
    {
        if (!CanManage(player))
            return;
        if (QBGameControllerBase.LocalPlayer.UserProfileData.IsAdmin)
        {
            var tools = adminTools.Copy();
            place.FindAbove<IUIStack>()?.Push(tools, UIPushOption.Blocking, null, UIGroupFlags.SceneObjectUI, opener: place.Object);
            tools.Get<AdminToolController>()!.Initialize(player);
            return;
        }
        string warning = TM.GetTextWithValues("{0} will be kicked and unable to rejoin.", player.Name);
        place.FindAbove<IModalPopupCreator>()?.Warn(warning, TM._("Ban for good"), (isSure, question) =>
            {
                question.Pop();
                if (isSure)
                    QBGameControllerBase.OperationRequests.RevokeEditRights(player.ProfileID);
            }, TM._("Manage player"));
    }
}
