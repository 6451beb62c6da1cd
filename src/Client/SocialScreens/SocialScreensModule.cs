using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.World;

namespace Pavuro.Client.SocialScreens;

/// <summary>Handles the chat and the player lists.</summary>
public sealed class SocialScreensModule : GameModule
{
    public override void Start(QBGameControllerBase root) => SayChatBubbleVisibilityManager.OnSayChatMessageRecieved += line =>
    {
        if (DistanceTo(line.Speaker!) < ChatText.HearingDistance)
            SayChatBubbleVisibilityManager.OnSayChatMessageHeard(line);
    };

    /// <summary>Runs after all avatars and the camera have moved.</summary>
    public override void LateUpdate() => SessionState.Find<ChatBubbleController>().OrNull()?.Place();

    /// <summary>The position of a player's head; null if the player isn't in the world.</summary>
    internal static Vector3? FindHead(QBPlayer player)
    {
        const float Height = 2.75f;
        return QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId) is { } avatar
            ? avatar.WorldPosition + new Vector3(0, Height * avatar.Scale.Y, 0)
            : null;
    }

    /// <summary>The local player's distance to another one; infinite if one of them isn't in the world.</summary>
    internal static float DistanceTo(QBPlayer other) => other == QBGameControllerBase.LocalPlayer ? 0
        : FindHead(QBGameControllerBase.LocalPlayer) is { } own && FindHead(other) is { } head ? Vector3.Distance(own, head)
        : float.PositiveInfinity;
}
