using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Kestrum.Tests;

/// <summary>
/// What nobody calls goes. The compiler already says so of private members; this asks for all others. Names that somebody outside
/// this house may call stand in kept.txt, and those that only tests look at.
/// </summary>
public partial class UnusedTests
{
    [Fact]
    public void WhatNobodyUsesIsGone()
    {
        var code = HouseCode.Read.Value;
        HashSet<string> used = [.. HouseCode.Folders.SelectMany(code.NamesIn).Where(found => !IsItself(found.Place, found.Named)).Select(found => Name(found.Named))];
        HashSet<string> authored = [.. Directory.EnumerateFiles(Path.Combine(code.Root, "content"), "*.json*", SearchOption.AllDirectories)
            .Where(file => !file.Contains("localizations")).AsParallel().SelectMany(file => Word().Matches(File.ReadAllText(file)).Select(word => word.Value.ToLowerInvariant()))];
        HashSet<string> kept = [.. File.ReadLines(Path.Combine(code.Root, "tests/house/kept.txt")).Where(line => !line.StartsWith('#'))];

        string[] dead = [.. HouseCode.Folders.Where(static folder => folder.StartsWith("src")).SelectMany(code.MembersIn).Where(member => !used.Contains(Name(member)) && !authored.Contains(member.Name.ToLowerInvariant()) && IsAsked(member)).Select(Name).Distinct().Except(kept).Order(StringComparer.Ordinal)];
        if (dead.Length > 0) Assert.Fail($"Nobody uses these; remove them, or write them into tests/house/kept.txt when somebody outside calls them:\n{string.Join("\n", dead)}");
    }

    static string Name(ISymbol symbol) => $"{symbol.ContainingType?.Name}.{symbol.Name}";

    /// <summary>A method that calls nobody but itself is as dead as any other.</summary>
    static bool IsItself(SyntaxNode place, ISymbol named) =>
        place.Ancestors().OfType<MethodDeclarationSyntax>().FirstOrDefault()?.Identifier.ValueText == named.Name && named is IMethodSymbol { ContainingType.Name: var type } && place.Ancestors().OfType<TypeDeclarationSyntax>().First().Identifier.ValueText == type;

    /// <summary>Others reach these without writing their name: the runtime, an interface, a cheat's words, whoever writes a record.</summary>
    static bool IsAsked(ISymbol member) =>
        member.DeclaredAccessibility != Accessibility.Private && !member.IsOverride && member.ContainingType.TypeKind is TypeKind.Class or TypeKind.Struct
        && member is not (IMethodSymbol { MethodKind: not MethodKind.Ordinary } or IPropertySymbol { IsIndexer: true }) && !member.ContainingType.IsRecord && member.Name != "GetEnumerator" && !member.Name.StartsWith("ShouldSerialize") && !member.IsImplicitlyDeclared
        && !member.GetAttributes().Concat(member.ContainingType.GetAttributes()).Any(mark => mark.AttributeClass!.Name is "CheatsAttribute" or "DemoVerbsAttribute" or "AuthoredAttribute" or "SavedAsAttribute")
        && !member.ContainingType.AllInterfaces.SelectMany(role => role.GetMembers()).Any(asked => SymbolEqualityComparer.Default.Equals(member.ContainingType.FindImplementationForInterfaceMember(asked), member));

    [GeneratedRegex(@"\w+")] private static partial Regex Word();
}
