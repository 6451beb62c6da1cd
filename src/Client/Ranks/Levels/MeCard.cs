using Pavuro.Client.Session;

namespace Pavuro.Client.Ranks;

/// <summary>Shows the player at this machine who he is. Guests have neither gold nor experience, and can get an account instead.</summary>
public sealed class MeCard : Component
{
    public required Text PlayerName { get; set; }

    /// <summary>What only accounts have.</summary>
    public List<SceneObject> Possessions { get; set; } = [];

    /// <summary>For guests, where there is a page for it.</summary>
    public required SceneObject SignUp { get; set; }

    protected override void OnEnable()
    {
        PlayerName.Value = QBGameControllerBase.LocalPlayer.Name;
        bool isGuest = QBGameControllerBase.IsTouristSession;
        Possessions.ForEach(part => part.SetActive(!isGuest));
        SignUp.SetActive(isGuest && GuestInformation.CanSignUp);
    }
}
