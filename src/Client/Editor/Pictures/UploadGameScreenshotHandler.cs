/*
 * Displays one picture and uploads another: TakeScreenshot shows a PNG from the game, while
 * UploadScreenshot has a new one taken instead of sending the one on display.
 */
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Editor;

/// <summary>Shows a screenshot of the world, and can upload one as the game's thumbnail.</summary>
public sealed class UploadGameScreenshotHandler : Component
{
    Texture? picture;

    public required RawImage ToImage { get; set; }

    public required AudioSource ScreenShotSound { get; set; }

    public void TakeScreenshot() => QBGameControllerBase.Game.GeneratePlanetScreenShot(png =>
    {
        // The image arrives some frames after the request, when this screen may already be gone.
        if (IsDestroyed)
            return;
        ScreenShotSound.Play();
        ToImage.Texture = picture = Texture.Decode(png);
    });

    public void UploadScreenshot()
    {
        var (popups, stack) = (FindAbove<IModalPopupCreator>()!, FindAbove<IUIStack>()!);
        var waiting = popups.Create().Object;
        // False means that no upload was started and the callback won't come, so it's called here
        // to close the waiting popup.
        if (!QBGameControllerBase.OperationRequests.UploadGameScreenShot(OnUploaded))
            OnUploaded(false);

        void OnUploaded(bool isDone)
        {
            stack.Close(waiting);
            stack.Close(Object);
            popups.Create(TM._(isDone ? TM.N_("Screenshot Successfully uploaded") : TM.N_("Failed to upload screenshot")),
                TM._("Screenshot upload"));
        }
    }

    protected override void OnDestroy() => picture.OrNull()?.Destroy();
}
