using Pavuro.Client.Session;

namespace Pavuro.Client.Flow;

/// <summary>Tells the player why the session has ended, and leads back into the game or out of it.</summary>
public sealed class PartingScreen : Component
{
    public const string Scene = "Parting";

    string alone = "", accompanied = "";

    /// <summary>Leads into the game again. The program sets it.</summary>
    [OutlivesSessions("Leads into the next one.")]
    public static Action? Return { get; set; }

    public required Text Message { get; set; }

    public required PushButton ReturnButton { get; set; }

    public required PushButton QuitButton { get; set; }

    public void TryAgain() => Return?.Invoke();

    public void Quit() => Loop.Quit();

    protected override void OnCreate()
    {
        Input.CursorLocked = false;
        Interface.KeysChoose = true;
    }

    protected override void Start()
    {
        if (QBGameControllerBase.PartingWords is { } words)
        {
            (alone, accompanied) = (words.Reason, $"{words.Reason}\n{words.Host}");
            (ReturnButton.Text, QuitButton.Text) = (words.Return ?? "", words.Quit);
            ReturnButton.SetActive(words.Return is not null);
        }
        QBGameControllerBase.PartingWords = null;
    }

    /// <summary>For a moment the server still has the player himself for somebody who plays there.</summary>
    protected override void Update() => Message.Value = CloseApp.HasGuests ? accompanied : alone;
}
