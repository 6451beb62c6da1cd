using Pavuro.Client.Avatars;
using Pavuro.Client.Goals;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Model;

namespace Pavuro.Client.Flow;

/// <summary>
/// Warns players who have been idle for a long time, then disconnects them to make room for others. Builders get more time. Private servers
/// have room for everybody who was invited, see <see cref="MayStay"/>. There, idle players only lose the object that they carry to a target.
/// </summary>
public sealed class AwayMonitor(QBGameMode mode)
{
    readonly (int Warning, int Kick) minutes = mode == QBGameMode.Play ? (3, 5) : (15, 30);
    double usedAt = Time.Real, toldPageAt = Time.Real;
    bool hasWarned, hasKicked;

    /// <summary><see cref="IdleSeconds"/> when the player could last stay. Only the time after that counts.</summary>
    double toleratedSeconds;

    /// <summary>In seconds.</summary>
    const double PageInterval = 59;

    /// <summary>How long the player has been idle, in seconds. Scripts can increase it.</summary>
    public double IdleSeconds
    {
        get => Time.Real - usedAt;
        set => usedAt = Time.Real - value;
    }

    /// <summary>If false, idle players are neither warned nor disconnected.</summary>
    public bool IdleKickEnabled { get; set; } = true;

    /// <summary>
    /// Whether the player can be idle for as long as they like. Guests can't: in exhibitions, the next visitor is waiting. Builders can only
    /// while they are alone, because nobody else can move what they have selected.
    /// </summary>
    bool MayStay => QBGameControllerBase.GameSessionData is { keepsIdlePlayers: true } && !QBGameControllerBase.IsTouristSession
        && (mode == QBGameMode.Play || IsAlone);

    static bool IsAlone => QBGameControllerBase.Game.Players.Count == 1;

    /// <summary>Called every frame while the player is in the world.</summary>
    public void Update()
    {
        // Includes input in menus and text fields.
        if (Input.IsUsed)
            IdleSeconds = toleratedSeconds = 0;
        if (MayStay)
        {
            toleratedSeconds = IdleSeconds;
            if (IdleSeconds >= 60 * minutes.Kick && !IsAlone)
                ReturnCarriedObject();
        }
        // The surrounding page has its own idle timer, but can't see the player's input in the game.
        if (QBGameControllerBase.GameSessionData is { embedded: true } && IdleSeconds < PageInterval
            && Time.Real - toldPageAt > PageInterval)
        {
            toldPageAt = Time.Real;
            BrowserComm.ToJavaScript.ExternalCall("resetAFKtimer");
        }
        if (!IdleKickEnabled)
            return;
        double idle = (IdleSeconds - toleratedSeconds) / 60;
        if (idle >= minutes.Kick && !hasKicked)
        {
            hasKicked = true;
            Notify(TM.N_("Kicked. Idle for {0} min."), minutes.Kick);
            QBGameControllerBase.ApplicationQuit(new QuitIdle());
        }
        else if (idle >= minutes.Warning && !hasWarned)
        {
            Notify(TM.N_("Idle. You will be kicked in {0} min."), minutes.Kick - minutes.Warning);
        }
        hasWarned = idle >= minutes.Warning;
    }

    /// <summary>Otherwise nobody else could bring the object to its target.</summary>
    static void ReturnCarriedObject()
    {
        if (QBGameControllerBase.LocalPlayer.PlayAvatar is not { } avatar)
            return;
        foreach (var holder in (QBPickupOwner?[])[avatar.SceneObject.Get<AvatarPickupOwner>(),
            avatar.Group?.SceneObject.Get<VehiclePickupOwner>()])
            if (holder.OrNull()?.CurrentItem.OrNull() is PickupItemCollectTheItem carried)
                carried.ForceUnequipPickup();
    }

    static void Notify(string text, int minutes) =>
        QBGameControllerBase.PostGameMsg(QBGameMsgType.AdminMsg, TM.GetTextWithValues(text, minutes));
}
