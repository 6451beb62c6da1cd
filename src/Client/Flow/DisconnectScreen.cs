using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>Shows why the session has ended, with buttons to play again and to quit.</summary>
public sealed class DisconnectScreen : Component
{
    public const string Scene = "Parting";

    string alone = "", accompanied = "";

    /// <summary>Starts the game again. Set by the program.</summary>
    [OutlivesSessions("Starts the next session.")]
    public static Action? Return { get; set; }

    public required Text Message { get; set; }

    public required PushButton ReturnButton { get; set; }

    public required PushButton QuitButton { get; set; }

    public void TryAgain() => Return?.Invoke();

    public void Quit() => Loop.Quit();

    protected override void OnCreate()
    {
        Input.CursorLocked = false;
        Interface.KeyboardNavigation = true;
    }

    protected override void Start()
    {
        if (QBGameControllerBase.DisconnectMessage is { } words)
        {
            (alone, accompanied) = (words.Reason, $"{words.Reason}\n{words.Host}");
            (ReturnButton.Text, QuitButton.Text) = (words.Return ?? "", words.Quit);
            ReturnButton.SetActive(words.Return is not null);
        }
        QBGameControllerBase.DisconnectMessage = null;
    }

    /// <summary>Updated every frame, because the server still counts the local player for a moment.</summary>
    protected override void Update() => Message.Value = CloseApp.HasGuests ? accompanied : alone;
}
