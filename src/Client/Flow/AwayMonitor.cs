using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>
/// Warns players who have been idle for a long time, then disconnects them to make room for others. Builders get more time. Players who are
/// alone on the server of their own program can stay, but guests can't: in exhibitions, the next visitor is waiting.
/// </summary>
public sealed class AwayMonitor(QBGameMode mode)
{
    readonly (int Warning, int Kick) minutes = mode == QBGameMode.Play ? (3, 5) : (15, 30);
    double usedAt = Time.Real, toldPageAt = Time.Real;
    bool hasWarned, hasKicked;

    /// <summary><see cref="IdleSeconds"/> when the player was last alone on their own server. Only the time after that counts.</summary>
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

    /// <summary>Called every frame while the player is in the world.</summary>
    public void Update()
    {
        // Includes input in menus and text fields.
        if (Input.IsUsed)
            IdleSeconds = toleratedSeconds = 0;
        if (CloseApp.IsAloneOnOwnServer && !QBGameControllerBase.IsTouristSession)
            toleratedSeconds = IdleSeconds;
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

    static void Notify(string text, int minutes) =>
        QBGameControllerBase.PostGameMsg(QBGameMsgType.AdminMsg, TM.GetTextWithValues(text, minutes));
}
