using System.Collections.Concurrent;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Kestrum.Tests;

/// <summary>The game's own code as the compiler understands it: which name stands for what, and where that was written.</summary>
public sealed class HouseCode
{
    static readonly (string Folder, string Program)[] projects =
        [("online/store", "Kestrum.Online"), ("src/platform", "Kestrum.Platform"), ("src/kit", "Kestrum.Kit"), ("src/driving", "Kestrum.Driving"), ("src/game", "Kestrum")];

    /// <summary>Reading it takes some seconds: all who ask share it.</summary>
    public static readonly Lazy<HouseCode> Read = new(static () => new());

    readonly Dictionary<string, CSharpCompilation> read = [];
    readonly ConcurrentDictionary<string, Lazy<(SyntaxNode, ISymbol)[]>> names = [];

    public string Root { get; } = Path.GetFullPath(Path.Combine(Kestrum.ContentFolder.Find(), ".."));
    public static IEnumerable<string> Folders => projects.Select(static project => project.Folder);

    HouseCode()
    {
        var libraries = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
            .Where(file => !Path.GetFileName(file).StartsWith("Kestrum")).Select(file => (MetadataReference)MetadataReference.CreateFromFile(file)).ToArray();
        foreach ((string folder, string program) in projects)
            read[folder] = CSharpCompilation.Create(program, Files(folder).AsParallel().Select(file => CSharpSyntaxTree.ParseText(File.ReadAllText(file), path: file)), [.. libraries, .. read.Values.Select(below => below.ToMetadataReference())],
                new(OutputKind.DynamicallyLinkedLibrary, allowUnsafe: true, nullableContextOptions: NullableContextOptions.Enable));
    }

    /// <summary>Everything that is named in a folder, and by whom.</summary>
    public (SyntaxNode Place, ISymbol Named)[] NamesIn(string folder) => names.GetOrAdd(folder, _ => new(() =>
    {
        CSharpCompilation program = read[folder];
        return [.. program.SyntaxTrees.AsParallel().SelectMany(file =>
        {
            SemanticModel meaning = program.GetSemanticModel(file);
            return file.GetRoot().DescendantNodes().OfType<SimpleNameSyntax>().SelectMany(name => Meant(meaning.GetSymbolInfo(name)).Select(symbol => ((SyntaxNode)name, symbol))).ToArray();
        })];
    })).Value;

    /// <summary>Whatever a type of this folder has; the types themselves are not among them.</summary>
    public IEnumerable<ISymbol> MembersIn(string folder)
    {
        CSharpCompilation program = read[folder];
        return program.GetSymbolsWithName(static _ => true, SymbolFilter.Member).Where(static member => member is not INamedTypeSymbol);
    }

    static IEnumerable<ISymbol> Meant(SymbolInfo found) =>
        (found.Symbol is { } only ? [only] : found.CandidateSymbols).Select(symbol => symbol is IMethodSymbol { ReducedFrom: { } plain } ? plain : symbol.OriginalDefinition);

    /// <summary>The compiler writes the common imports itself; it leaves them beside what it built.</summary>
    IEnumerable<string> Files(string folder)
    {
        string home = Path.Combine(Root, folder);
        return Directory.EnumerateFiles(home, "*.cs", SearchOption.AllDirectories)
            .Where(file => Path.GetRelativePath(home, file).Split(Path.DirectorySeparatorChar) is var place && place is not ["bin" or "obj", ..] || place is ["obj", "Release", ..] && file.EndsWith("GlobalUsings.g.cs"));
    }
}
