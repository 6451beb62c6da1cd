/*
 * Finishes the join when the server has answered. OnJoinAnswer hands an accepted answer to
 * OnJoinResponse; otherwise it tries to renew the login or quits with a reason. OnJoinResponse
 * stores the server's rules, creates the local player, tells the modules and starts loading the
 * mode's screens. When those are loaded, LevelLoader calls Syncronize, which ends this part of the
 * join.
 */
namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    /// <summary>
    /// Stays null in sessions with dev session data.
    /// </summary>
    SessionLocatorPing? sessionLocatorPing;

    /// <summary>Levels that players need to sell and to publish.</summary>
    public int MarketPlaceLevel { get; private set; }

    /// <inheritdoc cref="MarketPlaceLevel"/>
    public int PublishLevel { get; private set; }

    public QBGameType GameType { get; private set; }

    public Region Region { get; private set; }

    public string AdConsentEndpointURL { get; private set; } = "";

    /// <summary>The website's front page.</summary>
    public string PavuroMainpageURL { get; private set; } = "";

    /// <summary>Whether other players can already play this world.</summary>
    public bool IsPublished { get; set; }

    /// <summary>Null before the client has joined.</summary>
    public QBGameModeChangeNotifier GameStateController { get; private set; } = null!;

    /// <summary>For joining and building. A server that can't start gives the same reason.</summary>
    static string DiskFullReason => TM.N_("The disk of the computer that hosts this game is full. Try again when there is space.");

    void OnJoinAnswer(Answer<JoinAnswer> answer)
    {
        // Set before the answer is examined, so it also holds after a refusal.
        // HandleQuitDisconnect only tells the modules and disconnects the peer in this state.
        ConnState = QBConnState.Joined;
        if (answer.IsDone)
        {
            try
            {
                OnJoinResponse(answer.Values);
            }
            catch
            {
                // A session that has only partly joined can't continue.
                QBGameControllerBase.ApplicationQuit(new QuitConnectionError());
                // The quit has only been requested at this point; the caller still gets the
                // exception.
                throw;
            }
            return;
        }
        // If the renewal can't be started, the code goes on to quit. This code has no text of its
        // own below, so the player gets the general one.
        if (answer.ReturnCode == (short)JoinReturnCode.RenewToken && QBGameControllerBase.TryReauth())
            return;
        Log.Info("Quiting from join because of of ping not ok and out of reauth");
        Log.Info($"The join failed with code {answer.ReturnCode}.");
        // With null, QuitConnectionError chooses the text by the join state. A refusal for missing
        // rights is only explained in edit mode.
        QBGameControllerBase.ApplicationQuit(new QuitConnectionError(answer.ReturnCode switch
        {
            (short)JoinReturnCode.DiskFull => DiskFullReason,
            (short)JoinReturnCode.WorldUnreadable => TM.N_("This world's file on the host's computer is damaged or can't be read."),
            Answer.NotAuthorised when QBGameControllerBase.GameMode == QBGameMode.Edit => TM.N_("Only this world's builders can enter."),
            _ => null,
        }));
    }

    /// <summary>Applies the server's rules after it has accepted the player. The response must be complete.</summary>
    void OnJoinResponse(JoinAnswer answer)
    {
        // The session data must be set before the join is answered; it is used below without a
        // check.
        var session = QBGameControllerBase.GameSessionData!;

        MarketPlaceLevel = answer.MarketPlaceLevel;
        PublishLevel = answer.PublishLevel;
        if (!QBGameControllerBase.UsingDevSessionData)
            sessionLocatorPing = new();
        GameType = answer.GameType;
        // Replaced before anything reads the type, so such a session is handled as Classic from
        // here on, and HandleActorReadyMetric also counts it as Classic.
        if (GameType == QBGameType.Platformer)
        {
            Log.Warning("Deprecated platformer mode");
            GameType = QBGameType.Classic;
        }
        (Region, hoursFromUtc) = (answer.Region, answer.HoursFromUtc);
        GameStateController = new();
        var player = CreateLocalPlayer(session, answer.Actor, (int)answer.Ownership, answer.UserProfile);
        player.Team = answer.Team;
        // Added first, because SetLocalPlayer only receives the number. CreatePlayersFromUserList
        // later skips this number, so that the player isn't created twice.
        QBPlayerContainer.Add(player);
        QBPlayerContainer.SetLocalPlayer(player.ActorNr);

        QBClientSettings.ClientSettingFlags = answer.ClientSettings;
        QBClientSettings.PostGameInterstitialIntervalInSeconds = answer.PostGameAdInterval;
        QBClientSettings.ReviveFlags = answer.ReviveFlags;
        AdConsentEndpointURL = answer.AdConsentAddress;
        PavuroMainpageURL = answer.MainPageAddress;
        IsPublished = answer.IsPublished;
        // A missing value counts as false.
        Peer.UsesExtensions = answer.UsesExtensions == true;
        foreach (var module in QBGameControllerBase.PresentModules)
            module.OnJoined(answer);

        QBGameControllerBase.JoinState = QBJoinState.LoadGUI;
        // LoadScenes only stores its callback, and LevelLoader's Update calls it later. The two
        // calls below therefore run before Syncronize, even if the scenes load quickly.
        LoadModeGui();
        Urls.Init(answer.ApiAddress, answer.StreamedFilesAddress);
        TM.LoadLanguage(session.language);
    }

    static QBLocalPlayer CreateLocalPlayer(GameSessionData session, int actorNr, int ownership, UserProfileData profile)
    {
        // Other code identifies guests by the id 0.
        int profileId = Math.Max(0, session.profileID);
        // Checked before the mode, so a guest becomes a tourist even in edit mode. An id of -1,
        // for example, was raised to 0 above and ends here.
        if (profileId == 0)
            return new QBLocalPlayerTourist(actorNr, profileId, session.language, ownership, profile);
        // Only players with an id of 1 or more get here. The exception for other modes reaches the
        // catch in OnJoinAnswer, which quits.
        return session.gameMode switch
        {
            QBGameMode.Edit or QBGameMode.CharacterEditor =>
                new QBLocalPlayerBuilder(actorNr, profileId, session.language, ownership, profile),
            QBGameMode.Play => new QBLocalPlayerRegistered(actorNr, profileId, session.language, ownership, profile),
            _ => throw new InvalidOperationException("Unknown game mode"),
        };
    }

    /// <summary>Loads the screens. After that, the client is ready for the world.</summary>
    void LoadModeGui() =>
        QBGameControllerBase.LevelLoader.LoadScenes(QBGameControllerBase.GameMode, QBGameControllerBase.IsTouristSession,
            OperationRequestSender.Syncronize);
}
