/*
 * Connects the editor to the server's messages, to the browser page and to the steps of a game
 * session. Register binds message types to the static handlers below, which turn them into notices
 * or events. Publishing makes a round trip: the page asks for it, Start's subscription sends the
 * operation, and the answer returns to OnPublishPlanetResponse. That handler tells the listeners
 * first and, on success, posts a form to the session's address.
 */
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Editor;

/// <summary>Handles messages for builders.</summary>
public sealed class EditorModule : GameModule
{
    public override void Register(MessageDispatcher messages)
    {
        messages.OnAnswer<PublishPlanet>(OnPublishPlanetResponse);
        messages.On<RemovalPrevented>(OnRemovalPrevented);
        messages.On<WorldFull>(OnWorldFull);
    }

    public override void Start(QBGameControllerBase root)
    {
        AudioEventHandler.Init(root.Object.GetBelow<AudioBuild>());
        // Everything below needs the browser page, so a start step that has to run without one
        // belongs above this check.
        if (QBGameControllerBase.BrowserComm.OrNull() is not { } page)
            return;
        page.PictureWanted += static () => QBGameControllerBase.OperationRequests.UploadGameScreenShot();
        // The out value is dropped here because the outcome arrives later, as the answer
        // registered for PublishPlanet. Without a current game the wish is ignored.
        page.PublishingWanted += static () => QBGameControllerBase.GameOrNull?.OperationRequestSender.PublishPlanet(out _);
    }

    public override void OnEntered()
    {
        if (QBGameControllerBase.GameMode == QBGameMode.Edit)
            FirstView.Take();
    }

    public override void OnLeaving() => SendOpenDialogs();

    /// <summary>Closes the windows that send their changes when they are closed.</summary>
    internal static void SendOpenDialogs()
    {
        // Numbers only count when their field loses the focus.
        InputField.Active?.Deactivate();
        (QBGameControllerBase.EditModeUI as DesktopEditModeController).OrNull()?.UIStack
            .PopGroups(UIGroupFlags.SceneObjectUISubMenu | UIGroupFlags.InventoryUI);
    }

    /// <summary>Runs after the tools were updated.</summary>
    public override void Update() => AudioEventHandler.Update();

    static void OnRemovalPrevented(RemovalPrevented news)
    {
        const int NoticeSeconds = 4;
        // The same message serves both sides. If the local actor is 3, Remover 3 and Worker 5, the
        // notice names player 5 as the one editing; with Remover 5 and Worker 3, it names 5 as the
        // one who tried to delete.
        bool isOwnWish = news.Remover == QBGameControllerBase.LocalPlayer.ActorNr;
        // The lookup fails if that player is no longer in the container, hence the neutral word.
        // Names are chosen by players, so they are escaped before they go into the text.
        string other = Game.QBPlayerContainer.TryGetValue(isOwnWish ? news.Worker : news.Remover, out var player)
            ? Text.Escape(player.Name) : TM._("Somebody");
        NotificationController.Answer(isOwnWish
            ? TM.GetTextWithValues("You can't delete this while {0} is editing it.", other)
            : TM.GetTextWithValues("{0} tried to delete what you're editing. It wasn't deleted.", other), null, NoticeSeconds);
    }

    static void OnWorldFull(WorldFull news)
    {
        const int NoticeSeconds = 8;
        // A limit without a text of its own falls through to the general one, so a new WorldLimit
        // value still gives a notice.
        NotificationController.Answer(news.Limit switch
        {
            WorldLimit.Cubes => TM._("This world can't hold any more cubes. Take some away first."),
            WorldLimit.Links => TM._("This world can't hold any more links. Delete some first."),
            WorldLimit.Data => TM._("This world's texts and settings take up too much space. Shorten some first."),
            WorldLimit.Depth => TM._("Groups can't be nested any deeper."),
            WorldLimit.Disk => TM._("The disk of the computer that hosts this game is full. Nothing new is saved until there is space."),
            _ => TM._("This world is full. Delete something first."),
        }, null, NoticeSeconds);
    }

    static void OnPublishPlanetResponse(Answer answer)
    {
        // Or-assignment keeps an earlier success: if the world is already published and a second
        // attempt fails, the flag stays true.
        Game.IsPublished |= answer.IsDone;
        Game.OnPublishedPlanet.All?.Invoke(TM._(answer.ReturnCode switch
        {
            0 => "Successfully published planet",
            Answer.Failed => "Undefined fail!",
            Answer.NotAuthorised => "You are not authorized to publish this planet",
            _ => "Unhandled returnCode",
        }));
        // Listeners have been told the result by now, so a failed report to the session service
        // doesn't change their message.
        if (answer.IsDone)
            ReportPublishing(QBGameControllerBase.GameSessionData!);
    }

    /// <summary>
    /// Notifies the session service, which lists published games. The player's token is only sent there, and only over a secure connection.
    /// </summary>
    static void ReportPublishing(GameSessionData session)
    {
        // The empty address is tested first because it would also fail to parse and then be logged
        // as an error instead of a warning. Plain HTTP passes for a loopback host only.
        if (session.gamePublishedURL.Length == 0)
            Log.Warning("s.gamePublishedURL is null or empty string");
        else if (!Uri.TryCreate(session.gamePublishedURL, UriKind.Absolute, out var address)
            || (address.Scheme != Uri.UriSchemeHttps && !address.IsLoopback))
            Log.Error("Can't report the published game: gamePublishedURL must use HTTPS");
        else
            SendForm(session);
    }

    /// <summary>
    /// Puts the player's token into the form without looking at the address, so call it only after
    /// the checks in ReportPublishing.
    /// </summary>
    static void SendForm(GameSessionData session)
    {
        var form = new WebForm();
        form.Add("token", session.token);
        form.Add("profile_id", $"{session.profileID}");
        form.Add("planet_id", $"{session.planetID}");
        AsyncWWWManager.WWWRequest(new PostRequest(session.gamePublishedURL, form, null, WWWRequestPriority.ExecuteWhileSyncronizing));
    }
}
