using System.Text;
using Pavuro.Foundation;
using Pavuro.Texts;

// Lists all texts of the game that a catalog in assets/languages doesn't translate. With "add", also adds them to the catalog, to be
// translated there. Run it in the root folder of the repository.
var texts = GameTexts.Collect(Directory.GetCurrentDirectory());
bool complete = true;
foreach (string file in Directory.GetFiles(Path.Combine("assets", "languages"), "*.po"))
{
    var catalog = PoCatalog.Read(File.ReadAllText(file));
    var added = new StringBuilder();
    int missing = 0;
    foreach (var (text, place) in texts.OrderBy(text => text.Value, StringComparer.Ordinal))
    {
        string? translation = catalog.Find(text);
        if (GameTexts.FindFault(text, translation) is { } fault)
            Report($"{place}: \"{text}\" {fault}");
        if (translation is not null)
            continue;
        missing++;
        if (!catalog.Translations.ContainsKey(text))
            added.Append($"\n#: {place}\nmsgid {GameTexts.Quote(text)}\nmsgstr \"\"\n");
    }
    Console.WriteLine($"{file}: {texts.Count - missing} of {texts.Count} texts are translated");
    if (args is ["add"])
        File.AppendAllText(file, added.ToString());
}
return complete ? 0 : 1;

void Report(string line)
{
    complete = false;
    Console.WriteLine(line);
}
