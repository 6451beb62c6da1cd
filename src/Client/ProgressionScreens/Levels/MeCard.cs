using Pavuro.Client.Session;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Shows the local player's name and progress. Guests have neither gold nor XP, and can sign up here instead.</summary>
public sealed class MeCard : Component
{
    public required Text PlayerName { get; set; }

    /// <summary>Elements that only exist for players with an account.</summary>
    public List<SceneObject> Possessions { get; set; } = [];

    /// <summary>For guests, if there is a sign-up page.</summary>
    public required SceneObject SignUp { get; set; }

    protected override void OnEnable()
    {
        PlayerName.Value = QBGameControllerBase.LocalPlayer.Name;
        bool isGuest = QBGameControllerBase.IsTouristSession;
        Possessions.ForEach(part => part.SetActive(!isGuest));
        SignUp.SetActive(isGuest && GuestInformation.CanSignUp);
    }
}
