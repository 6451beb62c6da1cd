using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>Shows why the session has ended, with buttons to play again and to quit.</summary>
public sealed class DisconnectScreen : Component
{
    public const string Scene = "Parting";

    /// <summary>Seconds until keys select buttons. At first, players are still pressing them to walk and jump.</summary>
    const float KeyDelay = 1;

    /// <summary>Seconds until players can quit. At first, they may still be shooting, with the cursor anywhere on the screen.</summary>
    const float QuitDelay = 0.6f;

    string alone = "", accompanied = "";
    float shownAt;

    /// <summary>Starts the game again. Set by the program.</summary>
    [OutlivesSessions("Starts the next session.")]
    public static Action? Return { get; set; }

    public required Text Message { get; set; }

    public required PushButton ReturnButton { get; set; }

    public required PushButton QuitButton { get; set; }

    public void TryAgain() => Return?.Invoke();

    public void Quit()
    {
        if (Time.Now - shownAt >= QuitDelay)
            Loop.Quit();
    }

    protected override void OnCreate()
    {
        Input.CursorLocked = false;
        shownAt = Time.Now;
    }

    protected override void Start()
    {
        if (QBGameControllerBase.DisconnectMessage is { } words)
        {
            (alone, accompanied) = (words.Reason, $"{words.Reason}\n{words.Host}");
            (ReturnButton.Text, QuitButton.Text) = (words.Return ?? "", words.Quit);
            ReturnButton.SetActive(words.Return is not null);
            TM.ExpectLanguage(words.Language);
        }
        QBGameControllerBase.DisconnectMessage = null;
    }

    protected override void Update()
    {
        Interface.KeyboardNavigation = Time.Now - shownAt >= KeyDelay;
        // The server still counts the local player for a moment.
        Message.Value = CloseApp.HasGuests ? accompanied : alone;
    }
}
