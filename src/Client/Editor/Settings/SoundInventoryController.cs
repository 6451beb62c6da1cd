using Pavuro.Client.Editor;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>
/// Lets builders select the sound of a speaker. Pointing at a sound plays it on the speaker, for this player only. Others receive the
/// selected sound when the dialog closes. Attached to the same object as the dialog.
/// </summary>
public sealed class SoundInventoryController : Component
{
    const string Url = "url";

    readonly List<(TabState Page, List<StreamedAudioClipInfo> Sounds)> tabs = [];
    int woID = -1, selectedTab;
    string chosen = "";

    public required SettingsBase Dialog { get; set; }

    public required InventoryController Slots { get; set; }

    public required SoundViewItem ItemTemplate { get; set; }

    public required StreamedAudioClipList Sounds { get; set; }

    public required SceneObject PageButtons { get; set; }

    public int SlotsPerPage { get; set; } = 8;

    /// <summary>The speaker's sound, as this player hears it.</summary>
    string Played
    {
        get => Speaker?.Data!.GetValueOrDefault(Url) as string ?? "";
        set => Speaker?.PartialUpdateWOData(new() { { Url, value } });
    }

    QBWorldObjectClient? Speaker => QBGameControllerBase.WOCMOrNull?.GetWorldObjectClient(woID);

    /// <param name="stack">The stack for dialogs.</param>
    public void Initialize(QBWorldObjectClient speaker, IUIStack stack)
    {
        woID = speaker.Id;
        chosen = Played;
        Dialog.Initialize(woID, ObjectTexts.NameOf(speaker.DocumentationType), stack);
        (Slots.OnTabSelected, Slots.OnPageTurned) = (SelectTab, TurnPage);
        Slots.Initialize(SlotsPerPage);
        foreach (var category in Sounds.URLS.GroupBy(sound => sound.Category))
        {
            string name = TM._(category.Key);
            var sounds = category.DistinctBy(sound => sound.Name).ToList();
            Slots.AddTab(tabs.Count, name);
            tabs.Add((new(name, SlotsPerPage) { SlotCount = sounds.Count }, sounds));
        }
        selectedTab = Math.Max(0, tabs.FindIndex(tab => tab.Sounds.Exists(sound => sound.Url == chosen)));
        UpdateContent();
    }

    /// <summary>Only changes the sound for this player. Returns the previous one.</summary>
    internal string BeginPreview(string url)
    {
        string before = Played;
        Played = url;
        return before;
    }

    /// <summary>Restores the sound from before the preview, unless another builder has changed it meanwhile.</summary>
    internal void EndPreview(string url, string before)
    {
        if (Played == url)
            Played = before;
    }

    internal void SetNewOriginalUrl(string url)
    {
        chosen = url;
        Dialog.OnSettingChanged(Url, url);
        foreach (var item in Slots.GetComponentsOfSlotsWithType<SoundViewItem>())
            item.ShowChoice(url);
    }

    void SelectTab(int tab)
    {
        if (selectedTab == tab)
            return;
        selectedTab = tab;
        UpdateContent();
    }

    void TurnPage(int direction)
    {
        tabs[selectedTab].Page.UpdatePage(direction);
        UpdateContent();
    }

    void UpdateContent()
    {
        var (page, sounds) = tabs[selectedTab];
        PageButtons.SetActive(page.MaxPages > 1);
        Slots.Open(selectedTab, page);
        for (int i = 0; i < sounds.Count; i++)
        {
            if (!page.SlotIndexIsInRange(i))
                continue;
            var item = ItemTemplate.Object.Copy().Get<SoundViewItem>()!;
            Slots.AddObject(item.Object, page.IndexOnPage(i));
            item.Initialize(this, sounds[i], chosen);
        }
    }
}
