/*
 * Shows one sound as a slot that requests its asset bundle in Initialize and becomes playable once
 * OnDownloadFinished sees no error. Pointing at it starts a preview through the controller and
 * keeps the sound that was played before. Leaving the slot or disabling it puts that sound back,
 * while a click makes this sound the choice and drops the kept one. Initialize has to run before
 * pointer events and ShowChoice, because they use the controller and sound that it stores.
 */
using Pavuro.Client.UI;

namespace Pavuro.Client.Editor;

/// <summary>A sound in the selection. It can be played and selected once it is downloaded.</summary>
public sealed class SoundViewItem : Component, IPointerEnter, IPointerExit
{
    SoundInventoryController sounds = null!;
    StreamedAudioClipInfo sound = null!;
    bool isLoaded;

    /// <summary>While this sound is previewed, the one from before.</summary>
    string? before;

    public required Text Title { get; set; }

    public required SceneObject SelectedImage { get; set; }

    public required SceneObject SoundImage { get; set; }

    public required SceneObject LoadingWheel { get; set; }

    public required ToolTip ToolTip { get; set; }

    public void OnPointerEnter(PointerEvent e)
    {
        // A second enter without an exit keeps the first value and starts no new preview, so the
        // previewed sound can't be taken for the earlier one.
        if (isLoaded)
            before ??= sounds.BeginPreview(sound.Url);
    }

    public void OnPointerExit(PointerEvent e) => EndPreview();

    public void OnClick()
    {
        // Forgotten first, so that leaving the slot afterwards doesn't put the old sound back over
        // the choice.
        before = null;
        sounds.SetNewOriginalUrl(sound.Url);
    }

    internal void Initialize(SoundInventoryController sounds, StreamedAudioClipInfo sound, string chosen)
    {
        (this.sounds, this.sound) = (sounds, sound);
        ShowChoice(chosen);
        Show(TM.N_("Loading..."), TM.N_("Loading..."), isLoading: true);
        AsyncWWWManager.WWWRequest(new CachedAssetBundleRequest(
            StreamingAsset.DBUrlToServerUrl(StreamingAsset.AssetBundleUrl + sound.Url), OnDownloadFinished,
            WWWRequestPriority.WaitUntilSyncronizingIsDone));
    }

    internal void ShowChoice(string url) => SelectedImage.SetActive(sound.Url == url);

    /// <summary>The window closes, or shows another page.</summary>
    protected override void OnDisable() => EndPreview();

    /// <summary>
    /// Withdraws the callback, so that a download ending later doesn't write to the controls of a
    /// destroyed item.
    /// </summary>
    protected override void OnDestroy() => AsyncWWWManager.UnsubscribeWWWRequest(OnDownloadFinished);

    void EndPreview()
    {
        if (before is not null)
            sounds.EndPreview(sound.Url, before);
        before = null;
    }

    void OnDownloadFinished(WebRequest request)
    {
        // An empty error text means success. Set before Show, which reads it for the image and the
        // button.
        isLoaded = request.Error.Length == 0;
        if (!isLoaded)
            Log.Warning("error from www in SoundViewItem! " + request.Error);
        if (isLoaded)
            Show(sound.Name, sound.Name, isLoading: false);
        else
            Show(TM.N_("Download failed"), TM.N_("Sound failed to download."), isLoading: false);
    }

    void Show(string title, string explanation, bool isLoading)
    {
        Title.Value = TM._(title);
        ToolTip.SetText(explanation);
        LoadingWheel.SetActive(isLoading);
        SoundImage.SetActive(isLoaded);
        Get<Button>()!.Interactable = isLoaded;
    }
}
