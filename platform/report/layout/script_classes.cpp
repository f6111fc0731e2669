// The properties of the report's classes as scripts see them. One with dots, such as
// "Frame.TopLine.Width", is reached through parts, each of which has a class of its own.

#include "platform/report/layout/script_classes.h"

#include "platform/report/layout/report_run.h"
#include "platform/script/library.h"
#include "platform/script/script_strings.h"

namespace {

// Stands for a group of properties of one component, such as all that start with "Frame.TopLine.".
// It holds no values: reads and writes go to the owner under Path plus the remaining name, so the
// owner must outlive it.
struct TComponentPart {
    TComponentPart(TReportComponent& owner, const QString& path) : Owner(owner), Path(path) {}

    TReportComponent& Owner;
    QString Path; ///< with its last dot
};

/// The properties by the first word of their names, and so on for the words that follow.
struct TPropertyTree {
    // Set on the node where a property's name ends, null on nodes that are only passed through. It
    // points into the class description, which must outlive the tree.
    const TReportProperty* Property = nullptr;
    std::map<QString, TPropertyTree> Branches;

    // Walks down one word at a time and creates missing nodes on the way: "Frame.TopLine.Width"
    // ends three levels down. Adding the same name again just replaces the pointer, which lets the
    // properties of several classes be merged into one tree.
    void Add(const TReportProperty& property) {
        TPropertyTree* node = this;
        for (const QString& word : property.Name.split('.'))
            node = &node->Branches[word];
        node->Property = &property;
    }
    // True for a word whose sole continuation is Text, as with "SQL.Text". Such a property is
    // offered as a TStrings object instead of a part. One more name beside Text makes the word a
    // part again.
    bool IsLines() const { return Branches.size() == 1 && Branches.contains("Text"); }
};

// Turns "Frame.TopLine." into "TfrxFrameTopLinePart". The path is taken by value because remove
// changes the string in place.
QString PartClassName(QString path) {
    return "Tfrx" + path.remove('.') + "Part";
}

QString ScriptTypeOf(TPropertyKind kind) {
    // Indexed by the kind's number, so the order must follow the enumerators of TPropertyKind, and
    // a new kind needs an entry here.
    static constexpr const char* Types[] = {"Extended", "Integer", "Boolean",       "String",
                                            "Variant",  "Integer", "TfrxComponent", "Variant"};
    return Types[size_t(kind)];
}

// Copies between parts by the names that follow their paths, so the two paths may differ: Width
// under "Frame.TopLine." can be filled from Width under another line's path. The target's class
// decides which names are tried; those without a valid value at the source are left as they are.
void AssignPart(const TComponentPart& target, const TComponentPart* source) {
    for (const TReportProperty& property : target.Owner.Class().Properties) {
        if (!property.Name.startsWith(target.Path))
            continue;
        const QString name = property.Name.mid(target.Path.size());
        const QVariant value = source ? source->Owner.Property(source->Path + name) : QVariant();
        // A nil source makes each value invalid, so an assignment of nil resets the Bytes
        // properties and leaves the others untouched. Size is skipped only when it directly
        // follows the path, not deeper down.
        if (name != "Size" && (value.isValid() || property.Kind == TPropertyKind::Bytes))
            property.Set(target.Owner, value);
    }
}

// These two overloads let the member templates below serve components and parts alike: a component
// is its own owner, a part leads to the one it belongs to.
TReportComponent& OwnerOf(TReportComponent& component) {
    return component;
}
TReportComponent& OwnerOf(TComponentPart& part) {
    return part.Owner;
}

// Turns property trees into script members. The writer itself is short-lived, whereas the handlers
// it registers stay in the library, so they capture names and a copy of the run getter, never the
// writer.
class TComponentClassWriter {
public:
    TComponentClassWriter(TScriptLibrary& library, const TCurrentRun& run)
        : FLibrary(library), FRun(run) {}

    /// Of the parts of all classes together, the inner ones first.
    void AddPartClasses(const TPropertyTree& tree, const QString& path) {
        for (const auto& [word, branch] : tree.Branches) {
            // Leaves and TStrings words need no class of their own.
            if (branch.Branches.empty() || branch.IsLines())
                continue;
            const QString own = path + word + '.';
            // The inner classes come first because the members of the outer part name them as
            // types: "TfrxFramePart" has a property of type "TfrxFrameTopLinePart".
            AddPartClasses(branch, own);
            auto part = FLibrary.AddClass<TComponentPart>(PartClassName(own), "TfrxPart");
            AddMembers(part, branch, own);
        }
    }

    // The cases depend on their order. A TStrings word also has branches, so it is tested before
    // the parts; what has no branches is a leaf, and Add has given each leaf its Property, which
    // is why the last two cases may use the pointer unchecked.
    template <class TSelf>
    void AddMembers(TScriptClass<TSelf>& target, const TPropertyTree& tree, const QString& path) {
        for (const auto& [word, branch] : tree.Branches) {
            const QString name = path + word;
            if (branch.IsLines())
                AddLines(target, word, name + ".Text");
            else if (!branch.Branches.empty())
                AddPart(target, word, name + '.');
            else if (branch.Property->Kind == TPropertyKind::Component)
                AddReference(target, word, name);
            else
                AddValue(target, word + ": " + ScriptTypeOf(branch.Property->Kind), name);
        }
    }

    template <class TSelf>
    static void AddValue(TScriptClass<TSelf>& target, const QString& declaration,
                         const QString& name) {
        target.Property(
            declaration, [name](TSelf& self) { return OwnerOf(self).Property(name); },
            [name](TScriptCall& call, TSelf& self, const TScriptValue& value) {
                // The property is looked up in the class of the object at hand, when the script
                // assigns. Text properties get the value as text in the script's locale, with an
                // empty value allowed; others, and names the class doesn't know, get it as a
                // variant.
                const TReportProperty* known = OwnerOf(self).Class().Find(name);
                const bool isText = known && known->Kind == TPropertyKind::Text;
                OwnerOf(self).SetProperty(name, isText ? value.OrEmpty().AsText(call.Locale())
                                                       : value.ToVariant());
            });
    }

    template <class TSelf>
    static void AddLines(TScriptClass<TSelf>& target, const QString& word, const QString& name) {
        target.Property(
            word + ": TStrings",
            [name](TScriptCall& call, TSelf& self) {
                // The lines get a reader and a writer bound to the owner, so a change made through
                // them reaches the component's property. Assigning a whole list takes the other
                // setter, which stores its text in one go.
                TReportComponent* owner = &OwnerOf(self);
                return call.Part<TScriptStrings>(
                    name, [owner, name] { return owner->Property(name).toString(); },
                    [owner, name](const QString& text) { owner->SetProperty(name, text); });
            },
            [name](TSelf& self, TScriptStrings& lines) {
                OwnerOf(self).SetProperty(name, lines.Text());
            });
    }

private:
    template <class TSelf>
    void AddPart(TScriptClass<TSelf>& target, const QString& word, const QString& path) {
        target.Property(
            word + ": " + PartClassName(path),
            [path, run = FRun](TSelf& self) {
                TReportComponent& owner = OwnerOf(self);
                // The maker creates the part and gives it to the script under the class name that
                // AddPartClasses registered for the same path. It captures by reference, so PartOf
                // must not keep it beyond the call.
                return run().Data().PartOf(owner, path, [&](TScript& script) {
                    return script.Give(std::make_unique<TComponentPart>(owner, path),
                                       PartClassName(path));
                });
            },
            [path](TSelf& self, TComponentPart* source) {
                AssignPart({OwnerOf(self), path}, source);
            });
    }

    // The component stores a reference as the other object's name. Reading looks that name up in
    // the current run's template, and an empty name gives nil; assigning nil stores an empty name.
    // Child has a narrower type, so that scripts reach a child band's own members without a cast.
    template <class TSelf>
    void AddReference(TScriptClass<TSelf>& target, const QString& word, const QString& name) {
        target.Property(
            word + (word == "Child" ? ": TfrxChild" : ": TfrxComponent"),
            [name, run = FRun](TSelf& self) {
                const QString other = OwnerOf(self).Property(name).toString();
                return run().Data().HandleOf(other.isEmpty() ? nullptr
                                                             : run().Template().FindObject(other));
            },
            [name](TSelf& self, TReportComponent* other) {
                OwnerOf(self).SetProperty(name, other ? other->Name : QString());
            });
    }

    TScriptLibrary& FLibrary;
    const TCurrentRun& FRun;
};

// Both methods sit on the common ancestor, so each part class inherits them. LoadFromFile writes
// to Data under the part's path: for "Picture." that is "Picture.Data".
void AddPartMethods(TScriptLibrary& library, const TCurrentRun& run) {
    library.Class<TComponentPart>("TfrxPart")
        .Method("procedure Assign(Source: TfrxPart)",
                [](TComponentPart& self, TComponentPart* source) { AssignPart(self, source); })
        .Method("procedure LoadFromFile(FileName: String)",
                [run](TComponentPart& self, const QString& name) {
                    self.Owner.SetProperty(self.Path + "Data", run().Data().ReadFile(name));
                });
}

/// What scripts set and read although it changes nothing on paper.
void AddKeptProperties(TScriptLibrary& library) {
    // Registered on the common component class, so they can be used on the classes derived from
    // it. Values pass through the same getter and setter as real properties, under the plain name.
    auto component = library.Class<TReportComponent>("TfrxComponent");
    for (const QString name : {"Tag",
                               "TagStr",
                               "Hint",
                               "ShowHint",
                               "URL",
                               "Cursor",
                               "Description",
                               "ParentFont",
                               "Style",
                               "Color",
                               "WordBreak",
                               "CharSpacing",
                               "Underlines",
                               "HightQuality",
                               "OutlineText",
                               "Orientation",
                               "PaperSize",
                               "Duplex",
                               "Bin",
                               "BinOtherPages",
                               "RangeBegin",
                               "RangeEnd",
                               "RangeEndCount",
                               "DrillDown",
                               "ReadOnly",
                               "MaxLength",
                               "TabOrder",
                               "Default",
                               "Cancel",
                               "State",
                               "ListField",
                               "KeyField",
                               "FileName",
                               "OnBeforePrint",
                               "OnAfterPrint",
                               "OnAfterData",
                               "OnAfterCalcHeight",
                               "OnClick",
                               "OnChange"})
        TComponentClassWriter::AddValue(component, name + ": Variant", name);
    auto query = library.Class<TReportComponent>(OwnQueryClass);
    TComponentClassWriter::AddLines(query, "SQL", "SQL.Text");
    for (const QString name :
         {"Active", "Filter", "Filtered", "Value", "AsString", "AsInteger", "AsFloat", "AsDate",
          "AsDateTime", "RecordCount", "DatabaseName", "Connected", "UserName"})
        TComponentClassWriter::AddValue(query, name + ": Variant", name);
    // These do nothing, so that scripts which drive a query by hand still compile and run.
    for (const QString name : {"Open", "Close", "First", "Next", "Last", "Prior", "ExecSQL"})
        query.Method("procedure " + name, [](TReportComponent&) {});
    // The query answers as its own parameter and field, so a chain such as ParamByName('A').Value
    // ends at the Value kept on the query itself, whatever name was asked for.
    query.Property(QString("Params[Index: Variant]: ") + OwnQueryClass,
                   [](TScriptCall& call) { return call.Arguments[0]; });
    // Since Next doesn't move, a constant true is what lets a loop "while not Eof" end at once.
    query.Property("Eof: Boolean", [](TReportComponent&) { return true; });
    for (const QString name : {"ParamByName", "FieldByName"})
        query.Method("function " + name + "(Name: String): " + OwnQueryClass,
                     [](TScriptCall& call) { return call.Arguments[0]; });
}

} // namespace

// Works in two rounds: the first declares the classes without members and gathers their
// properties, the second adds the members. By then a member can name any of the component and part
// classes as its type.
void AddComponentClasses(TScriptLibrary& library, const TReportClasses& classes,
                         const TCurrentRun& run) {
    TPropertyTree allProperties;
    QHash<QString, const TReportClass*> byName;
    for (const auto& described : classes.List()) {
        library.AddClass<TReportComponent>(
            described->Name, described->Ancestor.isEmpty() ? "TObject" : described->Ancestor);
        byName.insert(described->Name, described.get());
        for (const TReportProperty& property : std::as_const(described->Properties))
            allProperties.Add(property);
    }
    AddKeptProperties(library);
    library.AddClass<TComponentPart>("TfrxPart");
    AddPartMethods(library, run);
    TComponentClassWriter writer(library, run);
    // The tree merged from all classes is enough for each of them: merging only adds branches, so
    // a word that is a part in one class is also a part here and has its class.
    writer.AddPartClasses(allProperties, {});

    for (const auto& described : classes.List()) {
        const TReportClass* ancestor = byName.value(described->Ancestor);
        TPropertyTree own;
        for (const TReportProperty& property : std::as_const(described->Properties)) {
            // Inherited properties are left to the ancestor's script class. A class whose ancestor
            // isn't in the list keeps all of its own.
            if (ancestor && ancestor->Find(property.Name))
                continue;
            own.Add(property);
            // A host's choices may be called True or None; only those with a prefix are constants.
            if (!property.Choices.isEmpty() && property.Choices[0].front().isLower())
                library.AddEnumeration(property.Choices);
        }
        auto target = library.Class<TReportComponent>(described->Name);
        writer.AddMembers(target, own, {});
    }
}

void AddReportScriptClasses(TScriptLibrary& library, const TReportClasses& classes,
                            const TCurrentRun& run) {
    // The components go first, because the routines extend classes such as TfrxReport and TfrxView
    // that this call declares.
    AddComponentClasses(library, classes, run);
    AddReportRoutines(library, run);
}
