using Pavuro.Client.Avatars;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.SocialScreens;

/// <summary>A speech bubble above a player's head. If the player is out of view, it appears at the edge of the screen.</summary>
public sealed class ChatBubble : Component
{
    const float BaseFadeWaitTime = 5, CharactersPerSecond = 30, FadeTime = 1, StartFadeRadius = 17.5f, CompletelyFadeRadius = 20;
    const int CharacterLimit = 130;

    /// <summary>Units between the bubble and the edge of the screen.</summary>
    const float ScreenEdgeOffset = 40;

    /// <summary>In meters. At shorter distances, the camera shows the player's own view.</summary>
    const float MinCameraDistance = 1.5f;

    /// <summary>How fast it follows, relative to the remaining distance per second.</summary>
    const float TrackingSpeed = 15;

    double timeUntilFade;
    bool isNew;
    Vector2 position;

    public required Text MessageComponent { get; set; }

    /// <summary>The tail.</summary>
    public required Image ExtenderComponent { get; set; }

    public required CanvasGroup Group { get; set; }

    public required AudioClip PopUpSound { get; set; }

    bool IsSpeaking => Time.Real < timeUntilFade + FadeTime;

    public void Say(string text)
    {
        text = ChatText.WithoutMarks(text);
        if (text.Length > CharacterLimit)
            text = ChatText.Cut(text, CharacterLimit) + "...";
        isNew = text != MessageComponent.Value || !IsSpeaking;
        MessageComponent.Value = text;
        timeUntilFade = Math.Max(timeUntilFade, Time.Real + BaseFadeWaitTime + text.Length / CharactersPerSecond);
    }

    /// <summary>Makes the bubble large enough for the given text, whatever it contains later.</summary>
    /// <returns>The previous minimum size of its text.</returns>
    public Vector2 PerformManualSize(string text)
    {
        var (room, said) = (MessageComponent.Rect, MessageComponent.Value);
        var before = new Vector2(room.MinWidth, room.MinHeight);
        MessageComponent.Value = text;
        room.MinWidth = MathF.Min(MessageComponent.PreferredWidth, room.MaxWidth);
        room.MinHeight = MessageComponent.GetPreferredHeight(room.MinWidth);
        MessageComponent.Value = said;
        return before;
    }

    /// <summary>Returns false if nothing is visible anymore.</summary>
    internal bool Place(QBPlayer speaker)
    {
        if (!IsSpeaking || SocialScreensModule.FindHead(speaker) is not { } head || Camera.Main is not { } camera)
            return false;
        float distance = SocialScreensModule.DistanceTo(speaker);
        var avatar = QBGameControllerBase.WOCM.GetWorldObjectClient(speaker.WoId) as QBGroup;
        bool isHidden = (avatar as QBAvatar)?.IsInMode(SpawnRoleModeType.Hidden) == true
            || Vector3.Distance(camera.Transform.Position, head) < MinCameraDistance;
        // The player's name is between the head and the bubble, above the hat.
        if (avatar?.GetChild<QBBody>() is { } body)
            head.Y += body.Accessories.HatHeight * avatar.Scale.Y;
        float left = (float)(timeUntilFade + FadeTime - Time.Real) / FadeTime;
        Group.Alpha = isHidden ? 0 : Math.Clamp(MathF.Min(left,
            (CompletelyFadeRadius - distance) / (CompletelyFadeRadius - StartFadeRadius)), 0, 1);
        Place(camera, head);
        if (isNew && !isHidden)
            QBGameControllerBase.AudioManager.OrNull()?.Play("ChatBubble", PopUpSound, head, 0.5f, SoundRangeDistance.Short, 1);
        isNew = false;
        return true;
    }

    void Place(Camera camera, Vector3 head)
    {
        var (picture, view) = (new Vector2(Screen.Width, Screen.Height), camera.WorldToViewport(head));
        var anchor = Anchor.Bottom;
        if (view.Z <= 0 || view.X is <= 0 or >= 1 || view.Y is <= 0 or >= 1)
        {
            var way = camera.Transform.DirectionToLocal(head - camera.Transform.Position);
            // The height at which it would be if the camera turned toward the player.
            float rise = way.Y / MathF.Max(0.01f, new Vector2(way.X, way.Z).Length()) / MathF.Tan(camera.FieldOfView * MathF.PI / 360);
            bool isAside = view.Z <= 0 || view.X is <= 0 or >= 1;
            view = new(isAside ? way.X < 0 ? -1 : 2 : view.X, 0.5f + rise / 2, 0);
            anchor = isAside ? way.X < 0 ? Anchor.Left : Anchor.Right : rise < 0 ? Anchor.Bottom : Anchor.Top;
        }
        // The text may have changed.
        Rect.Rebuild();
        float unit = Vector2.Distance(Rect.ToScreen(Vector2.UnitX), Rect.ToScreen(default));
        Vector2 place = new Vector2(view.X, view.Y) * picture, low = Rect.Min * unit, high = Rect.Max * unit;
        var edge = new Vector2(ScreenEdgeOffset * unit);
        var shown = Vector2.Clamp(place, edge - low, Vector2.Max(edge - low, picture - edge - high));
        position = isNew ? shown : Vector2.Lerp(position, shown, 1 - MathF.Exp(-TrackingSpeed * Time.RealDelta));
        Transform.Position = new(MathF.Round(position.X), MathF.Round(position.Y), 0);

        var tail = ExtenderComponent.Rect;
        tail.Anchor = anchor with { Pivot = new(0.5f) };
        float reach = MathF.Max(0, Rect.Width / 2 - Look.Large);
        tail.AnchoredPosition = anchor == Anchor.Bottom ? new(Math.Clamp((place.X - position.X) / unit, -reach, reach), 0) : default;
    }
}
