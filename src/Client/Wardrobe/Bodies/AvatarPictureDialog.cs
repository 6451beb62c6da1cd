using Pavuro.Client.Avatar;
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Wardrobe;

/// <summary>Shows how the avatar would look in the player's profile, and puts that picture there.</summary>
public sealed class AvatarPictureDialog : Component
{
    const int NoticeSeconds = 4;

    Texture? picture;

    public QBBody? Body { get; set; }

    public required RawImage Picture { get; set; }

    public void Use()
    {
        Upload(this, picture!, TM._("Screenshot taken successfully"));
        FindAbove<IUIStack>()?.Close(Object);
    }

    /// <summary>Sends a picture of the avatar as which the player appears.</summary>
    /// <param name="place">A screen of the mode.</param>
    /// <param name="success">What the player is told then.</param>
    internal static void Upload(Component place, Texture picture, string success)
    {
        var (game, popups, stack) = (QBGameControllerBase.Game, place.FindAbove<IModalPopupCreator>()!, place.FindAbove<IUIStack>()!);
        var waiting = popups.Create().Object;
        DataUploadManager.UploadData(picture.EncodePng(), () =>
        {
            game.ScreenshotUploaded += OnUploaded;
            if (!QBGameControllerBase.OperationRequests.UploadScreenshot(ImageType.Avatar))
                OnUploaded(false);
        }, () => Tell(false));

        void OnUploaded(bool isDone)
        {
            game.ScreenshotUploaded -= OnUploaded;
            Tell(isDone);
        }

        void Tell(bool isDone)
        {
            stack.Close(waiting);
            if (isDone)
                NotificationController.Answer(success, Assets.Texture("icons/camera"), NoticeSeconds);
            else
                popups.Create(TM._("There was a server communication problem. Try again!"), TM._("Action failed!"));
        }
    }

    protected override void Start() => Picture.Texture = picture = AvatarPictures.TakeWhole(Body!);

    protected override void OnDestroy() => picture.OrNone()?.Destroy();
}
