using System.Globalization;

namespace Pavuro.Client.Session;

/// <summary>Leaves the game for one of the service's pages.</summary>
public static class BrowserCommGotoRequests
{
    static GameSessionData Session => QBGameControllerBase.GameSessionData ?? new();

    public static void GotoSignup() => Goto(Session.signupURL);

    public static void GotoPurchaseGold() => Goto(Session.purchaseGoldURL);

    public static void GotoEliteUpgrade() => Goto(Session.eliteUpgradeURL);

    /// <summary>The game goes on meanwhile.</summary>
    public static void GotoPlayerProfile(int profileId) =>
        GotoURL($"{Session.playerProfileURL}{profileId.ToString(CultureInfo.InvariantCulture)}/");

    public static void GotoLogin() => Goto(Session.loginURL);

    public static void GotoMainpage() => Goto(QBGameControllerBase.Game?.PavuroMainpageURL ?? "");

    public static void GotoIdle() => Goto(Session.idleURL);

    public static void GotoDisconnected() => Goto(Session.disconnectedURL);

    /// <summary>Shows a page, usually without leaving the game.</summary>
    public static void GotoURL(string address, bool leaves = false)
    {
        if (leaves)
            Goto(address);
        else
            BrowserComm.ExecuteBrowserRequest(address);
    }

    public static void GotoSignout() => QBGameControllerBase.ApplicationQuit(null);

    static void Goto(string address) => QBGameControllerBase.ApplicationQuit(new QuitBrowserRequest(address));
}
