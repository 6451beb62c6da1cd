using System.Globalization;

namespace Pavuro.Client.Session;

/// <summary>Leaves the game for a page of the website.</summary>
public static class BrowserCommGotoRequests
{
    static GameSessionData Session => QBGameControllerBase.GameSessionData ?? new();

    public static void GotoSignup() => Goto(Session.signupURL);

    public static void GotoPurchaseGold() => Goto(Session.purchaseGoldURL);

    public static void GotoEliteUpgrade() => Goto(Session.eliteUpgradeURL);

    /// <summary>The game continues. Returns false if no browser opened the page.</summary>
    public static bool GotoPlayerProfile(int profileId, out string address) =>
        GotoURL(address = $"{Session.playerProfileURL}{profileId.ToString(CultureInfo.InvariantCulture)}/");

    public static void GotoLogin() => Goto(Session.loginURL);

    public static void GotoMainpage() => Goto(QBGameControllerBase.GameOrNull?.PavuroMainpageURL ?? "");

    public static void GotoIdle() => Goto(Session.idleURL);

    public static void GotoDisconnected() => Goto(Session.disconnectedURL);

    /// <summary>Opens a page, by default without leaving the game.</summary>
    public static bool GotoURL(string address, bool leaves = false)
    {
        if (!leaves)
            return BrowserComm.ExecuteBrowserRequest(address);
        Goto(address);
        return true;
    }

    public static void GotoSignout() => QBGameControllerBase.ApplicationQuit(null);

    static void Goto(string address) => QBGameControllerBase.ApplicationQuit(new QuitBrowserRequest(address));
}
