/*
 * Collects the game's texts from the repository and looks each one up in every .po catalog under
 * assets/languages, reporting all faults of a catalog in one message.
 */
using Pavuro.Foundation;
using Pavuro.Texts;

namespace Pavuro.Client.Tests.Foundation;

public sealed class TranslationsTest
{
    /// <summary>If it fails, run `tools/Texts`, which adds the missing texts to the catalogs, and translate them there.</summary>
    [Fact]
    public void Catalogs_AllGameTexts_AreTranslated()
    {
        string repository = AppContext.BaseDirectory;
        // Climbs from the test's output folder to the one with the solution file. Above the root
        // the path becomes null and Path.Combine throws, so the loop can't run forever.
        while (!File.Exists(Path.Combine(repository, "Pavuro.slnx")))
            repository = Path.GetDirectoryName(repository)!;
        var texts = GameTexts.Collect(repository);
        // If nothing were collected, every catalog would pass.
        Assert.True(texts.Count > 1000);
        foreach (string file in Directory.GetFiles(Path.Combine(repository, "assets", "languages"), "*.po"))
        {
            var catalog = PoCatalog.Read(File.ReadAllText(file));
            string[] faults = [.. from text in texts.Keys let fault = GameTexts.FindFault(text, catalog.Find(text)) where fault is not null
                select $"\"{text}\" {fault}"];
            Assert.True(faults.Length == 0, $"{Path.GetFileName(file)}:\n{string.Join('\n', faults)}");
        }
    }
}
