using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.SocialScreens;

/// <summary>The chat messages and the input field below them. Guests can only read.</summary>
public abstract class ChatConsole : Component
{
    bool hasInvitedGuest;

    public required ChatLines Lines { get; set; }

    public required SendMessageControl MessageController { get; set; }

    public required SceneObject InputAreaRoot { get; set; }

    /// <summary>Replaces the input field for guests.</summary>
    public required SceneObject InputAreaDeactivated { get; set; }

    protected InputField InputField => MessageController.InputField;

    protected override void OnCreate()
    {
        MessageController.DoSend += OnSent;
        MessageController.SpamWarning += WarnForSpam;
    }

    /// <param name="hasWritten">False for an empty line.</param>
    protected abstract void OnSent(bool hasWritten);

    protected void ShowInputArea(bool isShown)
    {
        InputAreaRoot.SetActive(isShown && !QBGameControllerBase.IsTouristSession);
        InputAreaDeactivated.SetActive(isShown && QBGameControllerBase.IsTouristSession);
    }

    /// <summary>Explains once to guests that they need an account to write.</summary>
    protected void InviteGuest()
    {
        if (hasInvitedGuest || !QBGameControllerBase.IsTouristSession)
            return;
        hasInvitedGuest = true;
        NotificationController.PushNotification(NotificationType.RegisterToChat,
            new ParameterTable { [NotificationKey.ShowNow] = true }, NotificationLifetime.High);
    }

    void WarnForSpam() => Lines.Warn(TM._("Warning: You are sending too many messages, please wait a few moments before sending again."));
}

/// <summary>Explains to guests that they need an account to write.</summary>
public sealed class TouristRegisterNotification : Notification
{
    public override NotificationLifetime Lifetime => NotificationLifetime.High;
}
