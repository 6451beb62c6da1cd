/*
 * Initialize fills the popup and keeps a callback, which OnButtonPressed invokes after asking the
 * screen stack to close the popup.
 */
using Pavuro.Client.AvatarEditor;
using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>Shows a new item of the player until they press its button.</summary>
public sealed class AccessorySuccessPopup : Component
{
    Action? result;

    public required RawImage Preview { get; set; }

    public required RarityBackground ItemBackground { get; set; }

    public void Initialize(Action? result, Texture picture, AccessoryData accessory)
    {
        (this.result, Preview.Texture) = (result, picture);
        ItemBackground.Show(accessory);
    }

    public void OnButtonPressed()
    {
        FindAbove<IUIStack>()?.Close(Object);
        // Also runs if no stack was found above; a null callback is skipped.
        result?.Invoke();
    }
}
