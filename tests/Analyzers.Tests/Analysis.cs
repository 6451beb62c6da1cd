/*
 * Compiles source texts in memory and hands back, as text, what a single analyzer reports about
 * them; the test classes of this namespace get their results through it.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Pavuro.Analyzers.Tests;

static class Analysis
{
    /// <summary>
    /// The list names the assemblies the test process can load, so snippets can use them too.
    /// </summary>
    static readonly MetadataReference[] references =
    [
        .. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
            .Select(path => MetadataReference.CreateFromFile(path)),
    ];

    /// <summary>Returns the diagnostics of an analyzer for files that compile without errors.</summary>
    internal static IEnumerable<string> Run(DiagnosticAnalyzer analyzer, params string[] files)
    {
        var compilation = CSharpCompilation.Create("Test",
            files.Select(text => CSharpSyntaxTree.ParseText(text, cancellationToken: TestContext.Current.CancellationToken)),
            references, new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary));
        // Broken code could make an expected empty result meaningless, so errors end the test
        // first.
        Assert.Empty(compilation.GetDiagnostics().Where(found => found.Severity == DiagnosticSeverity.Error));
        return compilation.WithAnalyzers([analyzer]).GetAnalyzerDiagnosticsAsync().GetAwaiter().GetResult()
            .Select(found => found.ToString());
    }
}
