/*
 * Builds the window with the high scores, the template for its rows and the button that opens it.
 * List lays out the window as it looks while waiting and passes its parts to
 * GamePassesHighScoreList, which gets Row as the template for each player. Opener asks
 * SharedWindows for the window by the type of that component, so the two have to match. The first
 * sample sends made-up scores through GamePassesHighScoreUpdateManager.
 */
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.UI;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The players who have collected the most crystals in a game.</summary>
static class HighScoreScreens
{
    /// <summary>
    /// RowHeight and Gap are used both for the rows and for the height of the list, so that whole
    /// rows fit.
    /// </summary>
    const float Width = 960, RowHeight = 56, Gap = 6;
    const int RowsShown = 13;

    internal static IEnumerable<Sample> Samples =>
    [
        new("High scores", List, UIPushOption.Blocking, static _ =>
        {
            // The names try the layout with a very long one, one with markup characters and one
            // that is written from right to left.
            string[] names = ["Pfannkuchen", "Bartholomäus Wolkenschaufler der Dritte von und zu Hohenstein", "You",
                "<b>Max</b> & Co", "יוסי הבנאי"];
            // Makes 40 entries with falling points, from 1311 to 1311 - 17 * 39 = 648. Entry 22
            // has ProfileID 1 and the third name. Other even entries use the first name, and odd
            // ones go by i % 5, so 3 gets the fourth and 9 the fifth. Entries 3, 10, 17 and so on
            // are subscribers.
            GamePassesHighScoreUpdateManager.UpdateHigscore(
                new() { TopRank = 58, HighScores =
                    [.. Enumerable.Range(0, 40)
                        .Select(i =>
                            new HighScoreEntry { ProfileID = i == 22 ? 1 : 100 + i, Username = names[i == 22 ? 2 : i % 2 == 0 ? 0 : i % 5],
                                GamePoints = 1311 - 17 * i, IsSubscriber = i % 7 == 3 })] });
        }),
        new("High scores to come", List, UIPushOption.Blocking),
    ];

    /// <summary>At the end of the tier progress bar.</summary>
    /// <param name="hasRoom">Whether there is room for a text. Otherwise there is only an icon.</param>
    internal static PushButton Opener(bool hasRoom)
    {
        // Without room for a text, the name moves to the tooltip. The icon and the lifted minimum
        // width apply to both forms.
        var button = (hasRoom ? Buttons.Normal("High Scores")
            : new("High Scores") { Components = { new ToolTip { Text = "High Scores" } } })
            .Calls<SharedWindows>(windows => windows.Open<GamePassesHighScoreList>());
        (button.Icon, button.MinWidth) = (Assets.Texture("icons/trophy"), 0);
        return button;
    }

    /// <summary>Has its final height from the start, while it is still loading.</summary>
    internal static Panel List()
    {
        // Gaps are only between rows, so one is taken off: 13 * (56 + 6) - 6 = 800.
        const float Height = RowsShown * (RowHeight + Gap) - Gap;
        var (header, loading) = (new Label("Header") { Text = "", Look = TextLook.Title },
            new Label("Loading") { Text = "", Look = TextLook.Caption, Align = Align.Center });
        var spinner = Pieces.Spinner(64);
        var rows = new ScrollBox("Rows") { FlexibleWidth = 1, Height = Height };
        rows.Content.Spacing = Gap;
        // Goes into the box itself and not into its content, so that it stays in the middle and
        // neither scrolls nor takes up space among the rows.
        rows.Children.Add(new Column("Wait") { Anchor = Anchor.Center, Spacing = Look.Normal, Align = Align.Center,
            Children = { spinner, loading } });
        return new Panel("HighScores")
        {
            // Leaves room beside it for the details of a player.
            Anchor = Anchor.Center, Position = new(-110, 0), Width = Width, Look = PanelLook.Dialog, Spacing = Look.Normal,
            Components =
            {
                new GamePassesHighScoreList
                {
                    HighScoreElementTemplate = Row(), ScrollView = rows, WaitForHighScore = spinner, HeaderText = header,
                    LoadingText = loading, PlayerPopupTemplate = PlayerListScreens.Popup(),
                },
            },
            Children = { new Row("Top") { FlexibleWidth = 1, Spacing = Look.Medium,
                Children = { Pieces.Icon("trophy", size: 44), header } }, rows },
        }.WithCross();
    }

    static GamePassesHighScoreElement Row()
    {
        // The fixed widths of rank and name keep the columns aligned from row to row.
        var (rank, name, points, crown) =
            (new Label("Rank") { Text = "", Plain = true, Look = TextLook.Number, Color = Look.FaintText, Width = 84, Wraps = false },
                Pieces.Name(TextLook.Body, 560), Pieces.Number(), Pieces.Icon("crown", size: 28));
        // A disabled button is tinted white, which leaves the color of its background unchanged.
        // The spacer pushes the points and the crystal to the right end.
        var row = new PushButton("Player")
        {
            Look = new(Look.Inset, Look.Text) { Edge = Color.Clear, Colors = ButtonColors.Default with { Disabled = Color.White } },
            Height = RowHeight, FlexibleWidth = 1, Padding = new(Look.Normal, 0), Spacing = Look.Medium, Align = Align.Left,
            Children = { rank, name, crown, new Spacer(), points, Pieces.Icon("crystal", size: 28) },
        }.Calls<GamePassesHighScoreElement>(static player => player.OnClick());
        // The player's own row can't be clicked, but isn't dimmed.
        ((Button)row).DisabledAlpha = 1;
        return row.Add(new GamePassesHighScoreElement { UserRankText = rank, UserNameText = name, UserAmountOfGamePointText = points,
            Background = row.Get<Image>()!, SubscriberUI = crown, ButtonElement = row });
    }
}
