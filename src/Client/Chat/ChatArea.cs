using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.SpawnRoles;
using Pavuro.Client.World;

namespace Pavuro.Client.Chat;

/// <summary>Where players write to each other, see who is there, and get to know each other.</summary>
public sealed class ChatArea : GameArea
{
    public override void Start(QBGameControllerBase root) => SayChatBubbleVisibilityManager.OnSayChatMessageRecieved += line =>
    {
        if (DistanceTo(line.Speaker!) < ChatText.HearingDistance)
            SayChatBubbleVisibilityManager.OnSayChatMessageHeard(line);
    };

    /// <summary>Everybody and the camera have come to their places.</summary>
    public override void LateUpdate() => SessionState.Find<ChatBubbleController>().OrNone()?.Place();

    /// <summary>Where somebody's head is; null for who isn't in the world.</summary>
    internal static Vector3? FindHead(QBPlayer player)
    {
        const float Height = 2.75f;
        return QBGameControllerBase.WOCM.GetWorldObjectClient(player.WoId) is { } figure
            ? figure.WorldPosition + new Vector3(0, Height * figure.Scale.Y, 0)
            : null;
    }

    /// <summary>From the player to somebody else; infinite when one of them isn't in the world.</summary>
    internal static float DistanceTo(QBPlayer other) => other == QBGameControllerBase.LocalPlayer ? 0
        : FindHead(QBGameControllerBase.LocalPlayer) is { } own && FindHead(other) is { } head ? Vector3.Distance(own, head)
        : float.PositiveInfinity;
}
