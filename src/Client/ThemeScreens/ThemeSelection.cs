/*
 * Asks the server for the themes on offer, builds a button for each and then renders their images
 * one after another. Start subscribes before it sends the request; the answer runs Show, which
 * unsubscribes and starts TakePictures. Each image briefly makes its theme the repository's
 * preview, so a click on another theme during that time is kept and opened at the end. The buttons
 * report hovering and clicks back to ThemeSelection.
 */
using System.Collections;
using Pavuro.Client.Session;
using Pavuro.Client.Themes;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.ThemeScreens;

/// <summary>Lists all available themes, each with an image of this world under its sky.</summary>
public sealed class ThemeSelection : Component
{
    const int PictureWidth = 448, PictureHeight = 220;

    bool isTakingPictures;
    /// <summary>
    /// The theme clicked while images are being taken; a later click replaces it.
    /// </summary>
    ThemeData? wanted;
    ThemeScreensModule? module;

    public required ThemeSelectionButton ButtonTemplate { get; set; }

    public required SceneObject Buttons { get; set; }

    public required Text Description { get; set; }

    /// <summary>Shown if the world has a theme.</summary>
    public required SceneObject RemovalButton { get; set; }

    protected override void Start()
    {
        Describe(null);
        module = QBGameControllerBase.GetModule<ThemeScreensModule>();
        module.Offered += Show;
        QBGameControllerBase.OperationRequests.GetThemesData();
    }

    /// <summary>The owner may choose or remove a theme in another window.</summary>
    protected override void Update() => RemovalButton.SetActive(ThemeRepository.Current is not null);

    /// <summary>
    /// Needed if the window closes before the answer comes; after Show has run it removes nothing.
    /// The module is null if Start never ran.
    /// </summary>
    protected override void OnDestroy() => module?.Offered -= Show;

    /// <param name="theme">Null for no theme.</param>
    internal void Describe(Theme? theme) =>
        Description.Value =
            TM._(theme.OrNull()?.Description ?? TM.N_("Hover over a theme to know more about it. Click it to see it in game."));

    internal void Choose(ThemeData offer, bool isInUse)
    {
        // For the current theme, closes this window, because its settings are below. Previews open above this window.
        if (isInUse)
            FindAbove<IUIStack>()!.Close(Object);
        else if (isTakingPictures)
            wanted = offer;
        else
            FindAbove<ThemeMenuController>()!.OpenPreview(offer);
    }

    public void AskForRemoval() => FindAbove<IModalPopupCreator>()!.Create(
        $"{TM._("This will remove the current theme. Your theme settings will be permanently lost.")}\n{TM._("Are you sure you want to do this?")}",
        (isSure, question) =>
        {
            question.Pop();
            // The theme is looked up only now, because it may have gone while the question was
            // open.
            if (!isSure || ThemeRepository.Current is not { } theme)
                return;
            int id = theme.Id;
            FindAbove<IUIStack>()!.PopGroups(UIGroupFlags.InventoryUI);
            QBGameControllerBase.OperationRequests.UnregisterWorldObject(id);
        }, TM._("Theme removal"));

    void Show(ThemeData[] offers)
    {
        // One answer is enough: another would add all the buttons again.
        module!.Offered -= Show;
        var buttons = new List<ThemeSelectionButton>();
        foreach (var offer in offers)
        {
            var button = ButtonTemplate.Object.Copy(Buttons).Get<ThemeSelectionButton>()!;
            button.Initialize(this, offer, ThemeRepository.Instance!.FindTemplate(offer.ThemeIdentifier));
            buttons.Add(button);
        }
        StartRoutine(TakePictures(buttons));
    }

    /// <summary>Renders one image per frame, so that the pointer keeps moving.</summary>
    IEnumerator TakePictures(List<ThemeSelectionButton> buttons)
    {
        isTakingPictures = true;
        foreach (var button in buttons)
        {
            yield return null;
            // The remaining buttons then stay without an image, but the flag is still cleared and
            // a kept click still opened below.
            if (Camera.Main is not { } camera)
                break;
            var theme = ThemeRepository.Instance!.Create(button.Offer.ThemeIdentifier, []);
            theme.Cycle.IsPaused = true;
            // OpenPreview starts at the same hour, so the image matches what a click shows.
            theme.Cycle.TimeOfDay = theme.StillHour;
            // There must be no yield between here and EndPreview, or this theme would still be the
            // preview in the next frame.
            ThemeRepository.BeginPreview(theme);
            button.Picture.Texture = SkyPicture.Take(camera, PictureWidth, PictureHeight);
            ThemeRepository.EndPreview(theme);
        }
        // Cleared on each way out of the loop; if it stayed set, Choose would only keep clicks and
        // open nothing.
        isTakingPictures = false;
        if (wanted is { } chosen)
            FindAbove<ThemeMenuController>()!.OpenPreview(chosen);
        wanted = null;
    }
}

/// <summary>A theme in the list.</summary>
public sealed class ThemeSelectionButton : Component, IPointerEnter, IPointerExit
{
    ThemeSelection selection = null!;
    Theme template = null!;

    public required Text Name { get; set; }

    public required RawImage Picture { get; set; }

    public required ThemePrice Price { get; set; }

    /// <summary>Marks the current theme.</summary>
    public required SceneObject Frame { get; set; }

    internal ThemeData Offer { get; private set; } = null!;

    /// <summary>
    /// Compares identifiers, not ids. Without a current theme the left side is null, so no button
    /// is marked.
    /// </summary>
    bool IsInUse => ThemeRepository.Current?.Identifier == Offer.ThemeIdentifier;

    internal void Initialize(ThemeSelection selection, ThemeData offer, Theme template)
    {
        (this.selection, Offer, this.template) = (selection, offer, template);
        Name.Value = TM._(template.DisplayName);
        Price.Show(offer);
        // Sets the frame and the price at once instead of waiting for the next frame.
        Update();
    }

    public void Choose() => selection.Choose(Offer, IsInUse);

    public void OnPointerEnter(PointerEvent e) => selection.Describe(template);

    public void OnPointerExit(PointerEvent e) => selection.Describe(null);

    /// <summary>
    /// Checked each frame, since the current theme can change while the list is open. The theme in
    /// use shows its frame instead of a price.
    /// </summary>
    protected override void Update()
    {
        Frame.SetActive(IsInUse);
        Price.Object.SetActive(!IsInUse);
    }

    /// <summary>
    /// The button owns the image that TakePictures gave it and returns it here; there is none if
    /// the window closed before its turn.
    /// </summary>
    protected override void OnDestroy() => (Picture.Texture as RenderTexture).OrNull()?.Return();
}
