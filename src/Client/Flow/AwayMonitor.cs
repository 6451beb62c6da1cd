using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>
/// Whoever hasn't touched anything for a long time is warned, and then makes room for others. Builders may think for longer.
/// </summary>
public sealed class AwayMonitor(QBGameMode mode)
{
    readonly (int Warning, int Kick) minutes = mode == QBGameMode.Play ? (3, 5) : (15, 30);
    double usedAt = Time.Real, toldPageAt = Time.Real;
    bool hasWarned, hasKicked;

    /// <summary>In seconds.</summary>
    const double PageInterval = 59;

    /// <summary>For how long he has done nothing, in seconds. Scripts set it forward.</summary>
    public double IdleSeconds
    {
        get => Time.Real - usedAt;
        set => usedAt = Time.Real - value;
    }

    /// <summary>Otherwise nobody is warned or has to go.</summary>
    public bool IdleKickEnabled { get; set; } = true;

    /// <summary>Once a frame while playing.</summary>
    public void Update()
    {
        // Also in menus, and while he writes.
        if (Input.IsUsed)
            IdleSeconds = 0;
        // A page around the game waits for him, too, and sees nothing of what he does here.
        if (QBGameControllerBase.GameSessionData is { embedded: true } && IdleSeconds < PageInterval
            && Time.Real - toldPageAt > PageInterval)
        {
            toldPageAt = Time.Real;
            BrowserComm.ToJavaScript.ExternalCall("resetAFKtimer");
        }
        if (!IdleKickEnabled)
            return;
        double idle = IdleSeconds / 60;
        if (idle >= minutes.Kick && !hasKicked)
        {
            hasKicked = true;
            Tell(TM.N_("Kicked. Idle for {0} min."), minutes.Kick);
            QBGameControllerBase.ApplicationQuit(new QuitIdle());
        }
        else if (idle >= minutes.Warning && !hasWarned)
        {
            Tell(TM.N_("Idle. You will be kicked in {0} min."), minutes.Kick - minutes.Warning);
        }
        hasWarned = idle >= minutes.Warning;
    }

    static void Tell(string text, int minutes) =>
        QBGameControllerBase.PostGameMsg(QBGameMsgType.AdminMsg, TM.GetTextWithValues(text, minutes));
}
