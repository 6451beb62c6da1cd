namespace Pavuro.Client.UI;

/// <summary>Switches the graphics quality on the player's request.</summary>
public static class PictureQuality
{
    const int NoticeSeconds = 3;

    /// <summary>The difference isn't obvious, so a notification shows the new quality.</summary>
    public static void Toggle()
    {
        QBQualitySettings.ToggleHD();
        NotificationController.Answer(QBQualitySettings.CurrentLevel == QBQualitySettings.QualityHD
            ? TM._("Picture quality: high") : TM._("Picture quality: low, without shadows"), Assets.Texture("icons/picture"), NoticeSeconds);
    }
}
