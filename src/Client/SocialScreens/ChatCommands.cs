/*
 * Runs chat commands in two stages. Run looks the whole line up in a table of commands without
 * parameters and, if it finds nothing, passes the line to TextCommand.Resolve, which splits it
 * into words and handles the commands that take a version number. Replies to the player go through
 * TextCommand.NotifyUser, which posts them as game messages, while several developer commands
 * write to the log instead.
 */
using Pavuro.Client.Ads;
using Pavuro.Client.Progression;
using Pavuro.Client.Session;
using Pavuro.Client.Social;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>Commands that can be entered in the chat: gestures and tools for developers.</summary>
static class ChatCommands
{
    /// <summary>
    /// Only the lines that /c prints. A text added here doesn't make a command work, because Run
    /// uses the table below. The texts are keys, translated when they are printed.
    /// </summary>
    static readonly string[] list =
    [
        TM.N_("Type: /yes to nod your head."), TM.N_("Type: /no to shake your head."), TM.N_("Type: /wave to wave your arms."),
        TM.N_("Type: /all to enter all chat."), TM.N_("Type: /team to enter team chat."), TM.N_("Type: /say to enter say chat."),
    ];

    /// <summary>The argument is the component in which the command was entered.</summary>
    static readonly Dictionary<string, Action<Component>> commands = new()
    {
        ["/h"] = static _ => Help(),
        ["/c"] = static _ => Array.ForEach(list, static line => TextCommand.NotifyUser(TM._(line))),
        ["/yes"] = static _ => ChatCommandManager.ChatCommandActivated(ChatCommand.StartNod),
        ["/no"] = static _ => ChatCommandManager.ChatCommandActivated(ChatCommand.StartShake),
        ["/wave"] = static _ => ChatCommandManager.ChatCommandActivated(ChatCommand.StartWave),

        ["/f"] = static place => place.FindAbove<IToggleFps>()?.ToggleFps(),
        ["/r"] = static _ => TextCommand.NotifyUser($"{Screen.Width} x {Screen.Height}"),
        ["/m"] = static _ => CheckNumbers(),
        ["/rl"] = static _ => ToggleHalfResolution(),
        ["/ru"] = static _ => ChatCommandManager.ChatCommandActivated(ChatCommand.HideAllUI),
        ["/gp"] = static _ => GamePassesManager.ShowGamePassDataInConsole = !GamePassesManager.ShowGamePassDataInConsole,
        ["/dt"] = static _ => ShowWelcomeReward(),
        ["/rgp"] = static _ => QBGameControllerBase.OperationRequests.ResetPlayerPlanetData(),
        ["/ter"] = static _ => Log.Error("chat msg test error"),
        ["/tex"] = static _ => throw new InvalidOperationException("chat msg test ex"),
        ["/sat"] = static _ => { },
        ["/fyber"] = static _ => { },
        ["/oom"] = static _ => Log.Warning("OOM test disabled"),
        ["/build"] = static _ => TextCommand.NotifyUser(TM.GetTextWithValues("Version: {0}\nBranch: {1}",
            QBGameControllerBase.PavuroSettings.VersionString, QBGameControllerBase.PavuroSettings.BranchName)),
        ["/url"] = static _ => Log.Error($"Testing: Redirect allowed: {GameSessionData.GetIsRedirectAllowed()}"),
        ["/ad"] = static _ => ShowAd(isAskedFirst: true),
        ["/iad"] = static _ => ShowAd(isAskedFirst: false),
        ["/rad"] = static _ =>
            QBGameControllerBase.AdManager?.RequestRewardedAd(static result => Log.Info($"Ad shown: {result}"), AdContext.None),
        // Used by websites that embed the game.
        ["/adtest"] = static _ => { },
        ["/gdforce"] = static _ => { },
        ["/pokiforce"] = static _ => { },
    };

    internal static void Run(string line, Component place)
    {
        // The whole line must match, including case. "/Yes" and "/yes " both miss the table, and
        // Resolve then reports them as not valid.
        if (commands.TryGetValue(line, out var command))
            command(place);
        else
            TextCommand.Resolve(line);
    }

    /// <summary>
    /// The hint is empty in a tourist session, so Resolve checks the session before it calls this.
    /// </summary>
    internal static void Help() =>
        TextCommand.NotifyUser(QBGameControllerBase.IsTouristSession ? "" : TM._("Type: /c to see available chat commands."));

    static void ShowAd(bool isAskedFirst)
    {
        // With isAskedFirst (/ad), an ad is requested only if the manager says that it is ready;
        // /iad skips that question. Without an ad manager, both do nothing.
        if (!isAskedFirst || QBGameControllerBase.AdManager is { ReadyForInterstitialAdRequest: true })
            QBGameControllerBase.AdManager?.RequestInterstitial(static result => Log.Info($"Ad shown: {result}"), AdContext.None);
    }

    static void CheckNumbers()
    {
        TextCommand.NotifyUser("Math validation test");
        // One finite sample, one with infinity and one with NaN, so the output shows how the check
        // treats each kind.
        foreach (var place in (ReadOnlySpan<Vector3>)[Vector3.One, new(float.PositiveInfinity, 1, 1), new(float.NaN, 1, 1)])
            TextCommand.NotifyUser($"{place}: {MathFunctions.IsVectorFloatsValid(place)}");
        foreach (var rotation in (ReadOnlySpan<Quaternion>)[Quaternion.Identity, new(float.PositiveInfinity, 0, 0, 1),
            new(float.NaN, 0, 0, 1)])
            TextCommand.NotifyUser($"{rotation}: {MathFunctions.IsQuaternionFloatsValid(rotation)}");
    }

    /// <summary>Logs whether the daily reward was already claimed, and the values used to decide this.</summary>
    static void ShowWelcomeReward()
    {
        // The time is read once, so that the logged values and the comparison at the end use the
        // same moment.
        var (now, claimed) = (DateTime.UtcNow, GamePassesManager.PlayerPlanetData?.PlayerPlanetMetaData);
        var last = claimed?.LastDailyWelcomeRewardClaim;
        Log.Info($"resultDailyWelcomeRewardClaimedToday {claimed?.DailyWelcomeRewardClaimedToday()}");
        Log.Info($"utcNow {now}");
        Log.Info($"lastDailyWelcomeRewardClaim {last}");
        Log.Info($"lastDailyWelcomeRewardClaim.DayOfYear {last?.DayOfYear}");
        Log.Info($"utcNow.DayOfYear {now.DayOfYear}");
        // The day of the year alone isn't enough: 5 January has the number 5 in each year, so the
        // year is compared too. If no claim is known, last is null and the result is false.
        Log.Info($"resultDebug {last?.DayOfYear == now.DayOfYear && last?.Year == now.Year}");
    }

    static void ToggleHalfResolution()
    {
        if (Camera.Main is not { } camera)
            return;
        // The component itself is the state: if the camera has one, the command removes it,
        // otherwise it adds one. No separate flag has to be kept in step.
        if (camera.Get<ScreenSizeOptimizer>() is { } optimizer)
            optimizer.Destroy();
        else
            camera.Object.Add(new ScreenSizeOptimizer());
    }
}

/// <summary>Commands with a parameter.</summary>
static class TextCommand
{
    internal static void NotifyUser(string text) => QBGameControllerBase.PostGameMsg(QBGameMsgType.AdminMsg, text);

    /// <summary>
    /// Gets the lines that the table in ChatCommands doesn't contain. Here the case of the command
    /// doesn't matter, so "/ABCTest 5" runs the test with version 5.
    /// </summary>
    internal static void Resolve(string line)
    {
        // Split returns at least one element, even for an empty line, so words[0] exists. Two
        // spaces in a row produce an empty word, which counts as a parameter below.
        string[] words = line.Split(' ');
        if (words[0].ToLowerInvariant() is not ("/abctest" or "/assetbundlecachetest"))
        {
            NotifyUser(TM.GetTextWithValues("{0} is not a valid command.", words[0]));
            // The player may be looking for the list of commands.
            if (!QBGameControllerBase.IsTouristSession)
                ChatCommands.Help();
            return;
        }
        // The command is one of the words, so exactly one parameter means two words: "/abctest"
        // has one and "/abctest 1 2" has three, and both are refused. Both command names lead to
        // the same test, which receives NotifyUser as its callback.
        if (words.Length != 2)
            NotifyUser($"Command failed. {words[0]} expects exactly one parameter.");
        else if (!int.TryParse(words[1], out int version))
            NotifyUser($"{words[1]} is not a valid version number argument, for {words[0]}");
        else
            new AssetBundleCacheTest(NotifyUser).Run(version);
    }
}
