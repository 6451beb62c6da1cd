namespace Pavuro.Client.UI;

/// <summary>Short notices for the player. So far they only stand in the log; where they appear on the screen is being built here.</summary>
public static class NotificationController
{
    const byte textKey = 1, lifetimeKey = 2, imageKey = 3;

    /// <param name="lifetime">In seconds.</param>
    public static void PushNotification(string text, Sprite? image, int lifetime)
    {
        var data = new Dictionary<byte, object?> { [textKey] = text, [lifetimeKey] = lifetime };
        if (image is not null)
            data.Add(imageKey, image);
        OnNotificationReceived(NotificationType.ModalNotification, data);
    }

    public static void OnNotificationReceived(NotificationType type, IDictionary<byte, object?> data) =>
        Log.Info($"Notice {type}: {string.Join(", ", data.Values)}");
}
