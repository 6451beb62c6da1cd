using Pavuro.Client.Avatars;
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.AvatarEditor;

/// <summary>Shows a preview of the avatar's profile picture and uploads it.</summary>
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

    /// <summary>Uploads a picture of the player's active avatar.</summary>
    /// <param name="place">Any element of the mode's screens.</param>
    /// <param name="success">The translated notification after a successful upload.</param>
    internal static void Upload(Component place, Texture picture, string success)
    {
        var (popups, stack) = (place.FindAbove<IModalPopupCreator>()!, place.FindAbove<IUIStack>()!);
        var waiting = popups.Create().Object;
        DataUploadManager.UploadData(picture.EncodePng(),
            () => QBGameControllerBase.OperationRequests.UploadScreenshot(ImageType.Avatar, ShowResult), () => ShowResult(false));

        void ShowResult(bool isDone)
        {
            stack.Close(waiting);
            if (isDone)
                NotificationController.Answer(success, Assets.Texture("icons/camera"), NoticeSeconds);
            else
                popups.Create(TM._("There was a server communication problem. Try again!"), TM._("Action failed!"));
        }
    }

    protected override void Start() => Picture.Texture = picture = AvatarPictures.TakeWhole(Body!);

    protected override void OnDestroy() => picture.OrNull()?.Destroy();
}
